/** Pieces that the parts of the quote screen have in common. */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { ColumnInput } from '@/components/ColumnInput';
import { FormError } from '@/components/FormError';
import type { InputProps } from '@/components/Input';
import { NamedBox } from '@/components/NamedBox';
import { obBox, obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';

type SectionProps = {
  title: string;
  /** It has taken the place of the pressed button: whoever doesn't see that hears it. */
  isOpened?: boolean;
  children: ReactNode;
};

/** One question of a form, with everything that answers it. */
export function Section({ title, isOpened = false, children }: SectionProps) {
  return (
    <View style={styles.section}>
      <Text
        accessibilityLiveRegion={isOpened ? 'polite' : 'none'}
        accessibilityRole="header"
        style={styles.title}
      >
        {title}
      </Text>
      {children}
    </View>
  );
}

type PanelProps = { label?: string; style?: StyleProp<ViewStyle>; children: ReactNode };

export function Panel({ label, style, children }: PanelProps) {
  return (
    <NamedBox accessibilityLabel={label} style={[styles.panel, style]}>
      {children}
    </NamedBox>
  );
}

export const Eyebrow = ({ text }: { text: string }) => <Text style={styles.eyebrow}>{text}</Text>;

export const Hint = ({ text }: { text: string }) => <Text style={styles.hint}>{text}</Text>;

/** Why the last press did nothing. */
export function ErrorBox({ text }: { text: string }) {
  if (!text) return null;
  return (
    <View style={styles.error}>
      <FormError appearance="original-blue" text={text} />
    </View>
  );
}

type LongTextProps = Omit<InputProps, 'hint' | 'maxLength'> & { most: number; hint?: string };

/** A field of several lines that shows how much room is left. */
export function LongText({ most, hint, value = '', ...field }: LongTextProps) {
  return (
    <View style={styles.longText}>
      <ColumnInput
        accessibilityHint={hint}
        maxLength={most}
        multiline
        numberOfLines={3}
        value={value}
        {...field}
      />
      <View style={styles.under}>
        <Text style={[styles.hint, styles.underHint]}>{hint}</Text>
        <Text style={styles.hint}>{`${value.length}/${most}`}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  title: { ...obType.title, color: obColors.ink },
  panel: { ...obBox.edged, backgroundColor: obColors.surface, gap: spacing.md },
  eyebrow: { ...obType.tag, color: obColors.inkBody },
  hint: { ...obType.meta, color: obColors.inkBody },
  error: {
    backgroundColor: obColors.card,
    borderColor: obColors.danger,
    borderRadius: obRadius.field,
    borderWidth: borderWidth.thin,
    padding: spacing.md,
  },
  longText: { gap: spacing.xs },
  under: { columnGap: spacing.md, flexDirection: 'row' },
  underHint: { flex: 1 },
});
