import { StyleSheet, Text, View } from 'react-native';

import { obColors, obFont, obRadius } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

export type ObTagTone = 'oat' | 'soft' | 'sage' | 'success' | 'neutral' | 'danger';

type TagLook = { fill: string; ink: string; edge?: string };

const LOOKS: Readonly<Record<ObTagTone, TagLook>> = {
  oat: { fill: obColors.oat, ink: obColors.oatInk },
  soft: { fill: obColors.soft, ink: obColors.action },
  sage: { fill: obColors.sage, ink: obColors.sageInk },
  success: { fill: obColors.success, ink: obColors.successInk },
  neutral: { fill: obColors.card, ink: obColors.inkBody, edge: obColors.line },
  danger: { fill: obColors.card, ink: obColors.danger },
};
const SOFT_ON_SOFT: TagLook = { fill: obColors.surface, ink: obColors.action };

type ObStatusTagProps = {
  label: string;
  tone: ObTagTone;
  /** The tag stands on a card of the soft blue, which its own fill would melt into. */
  onSoft?: boolean;
  accessibilityLabel?: string;
  testID?: string;
};

/** States a status or a fact in a few words. */
export function ObStatusTag({
  label,
  tone,
  onSoft = false,
  accessibilityLabel = label,
  testID,
}: ObStatusTagProps) {
  const { fill, ink, edge } = onSoft && tone === 'soft' ? SOFT_ON_SOFT : LOOKS[tone];
  return (
    <View
      style={[
        styles.tag,
        { backgroundColor: fill },
        edge ? { borderColor: edge, borderWidth: 1 } : null,
      ]}
      testID={testID}
    >
      <Text
        accessibilityLabel={accessibilityLabel}
        maxFontSizeMultiplier={1.6}
        style={[styles.words, { color: ink }]}
      >
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tag: {
    alignSelf: 'flex-start',
    borderRadius: obRadius.tag,
    maxWidth: '100%',
    paddingHorizontal: spacing.sm,
    paddingVertical: 3,
  },
  words: { fontFamily: obFont.semiBold, fontSize: 13, lineHeight: 18 },
});
