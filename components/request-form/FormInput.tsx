import { StyleSheet, TextInput, type TextInputProps } from 'react-native';

import { inputEdgeStyle, type Edge } from '@/components/request-form/edges';
import { obColors, obRadius, obSize, obType } from '@/theme/original-blue';
import { borderWidth, spacing } from '@/theme/tokens';

type FormInputProps = TextInputProps & { edge?: Edge };

/** A field of the request form; its border says how its part stands. */
export function FormInput({ edge = 'filled', style, ...field }: FormInputProps) {
  return (
    <TextInput
      maxFontSizeMultiplier={2}
      placeholderTextColor={obColors.inkMuted}
      {...field}
      style={[
        styles.field,
        edge === 'filled' && styles.thin,
        inputEdgeStyle(edge),
        field.multiline && styles.lines,
        field.editable === false && styles.off,
        style,
      ]}
    />
  );
}

const THICKER = borderWidth.thick - borderWidth.thin;

const styles = StyleSheet.create({
  field: {
    ...obType.body,
    backgroundColor: obColors.surface,
    borderRadius: obRadius.field,
    color: obColors.ink,
    minHeight: obSize.button,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.md - THICKER,
  },
  thin: { paddingHorizontal: spacing.md + THICKER, paddingVertical: spacing.md },
  lines: { textAlignVertical: 'top' },
  off: { backgroundColor: obColors.card, color: obColors.inkMuted },
});
