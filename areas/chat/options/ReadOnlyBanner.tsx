import { StyleSheet, Text, View } from 'react-native';

import { readOnlyCopy } from '@/areas/chat/options/read-only-copy';
import { Lock } from '@/components/icons';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { ChatRole, ReadOnlyReason } from '@/services/chat/chat.types';

type ReadOnlyBannerProps = {
  reason?: ReadOnlyReason | null;
  viewerRole: ChatRole;
  /** The system's own room under it. */
  bottomInset?: number;
  gutter?: number;
};

/** Stands where the composer would, once nobody can write any more. */
export function ReadOnlyBanner({
  reason,
  viewerRole,
  bottomInset = 0,
  gutter = obSize.gutterNarrow,
}: ReadOnlyBannerProps) {
  const words = readOnlyCopy(reason, viewerRole);
  return (
    <View
      style={[styles.place, { paddingBottom: bottomInset + spacing.sm, paddingHorizontal: gutter }]}
    >
      <View
        accessibilityLabel={words}
        accessibilityRole="summary"
        accessible
        style={styles.strip}
        testID="chat-read-only-banner"
      >
        <Lock color={obColors.oatInk} size={16} />
        <Text style={styles.words}>{words}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { backgroundColor: obColors.surface, paddingTop: spacing.sm },
  strip: {
    alignItems: 'center',
    backgroundColor: obColors.oat,
    borderRadius: obRadius.button,
    flexDirection: 'row',
    gap: spacing.sm,
    padding: spacing.md,
  },
  words: { ...obType.small, color: obColors.oatInk, flex: 1 },
});
