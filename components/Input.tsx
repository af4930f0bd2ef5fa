import { useId, useState, type Ref } from 'react';
import {
  StyleSheet,
  Text,
  TextInput,
  View,
  type StyleProp,
  type TextInputProps,
  type TextStyle,
} from 'react-native';

import { FieldError } from '@/components/FieldError';
import { obColors, obRadius, obType, type Appearance } from '@/components/theme/original-blue';
import {
  borderRadius,
  borderWidth,
  colors,
  layout,
  spacing,
  typography,
} from '@/components/theme/tokens';

export type InputProps = TextInputProps & {
  ref?: Ref<TextInput>;
  label?: string;
  /** Shown in place of the hint, and announced. */
  error?: string;
  hint?: string;
  hintStyle?: StyleProp<TextStyle>;
  appearance?: Appearance;
};

const MAX_FONT_SCALE = 2;
const EDGE = borderWidth.thin;
const FOCUSED_EDGE = borderWidth.thick;
const LINE_HEIGHT = 22;

export function Input({
  label,
  error,
  hint,
  hintStyle,
  appearance,
  style,
  onFocus,
  onBlur,
  ...field
}: InputProps) {
  const [focused, setFocused] = useState(false);
  const look = appearance === 'original-blue' ? blue : standard;
  const messageId = useId(); // for browsers, which have no hints
  const labelId = label ? `input-label-${label}` : undefined;
  // A field of several lines is as high as the lines that it asks for.
  const lines: TextStyle = field.multiline
    ? {
        minHeight: (field.numberOfLines ?? 1) * LINE_HEIGHT + 2 * (spacing.md + EDGE),
        textAlignVertical: 'top',
      }
    : {};

  return (
    <View accessible style={styles.container}>
      {label ? (
        <Text style={look.label} nativeID={labelId} maxFontSizeMultiplier={MAX_FONT_SCALE}>
          {label}
        </Text>
      ) : null}
      <TextInput
        accessibilityLabel={label ?? field.placeholder}
        accessibilityLabelledBy={field.accessibilityLabel ? undefined : labelId}
        accessibilityHint={hint}
        aria-describedby={error || hint ? messageId : undefined}
        aria-disabled={field.editable === false}
        aria-invalid={Boolean(error)}
        placeholderTextColor={look.placeholder.color}
        maxFontSizeMultiplier={MAX_FONT_SCALE}
        {...field}
        onFocus={(event) => {
          setFocused(true);
          onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          onBlur?.(event);
        }}
        style={[
          look.field,
          lines,
          focused && look.focused,
          error ? look.wrong : null,
          field.editable === false && look.locked,
          style,
        ]}
      />
      <FieldError appearance={appearance} nativeID={messageId} text={error} />
      {hint && !error ? (
        <Text
          style={[look.hint, hintStyle]}
          nativeID={messageId}
          maxFontSizeMultiplier={MAX_FONT_SCALE}
        >
          {hint}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ container: { gap: spacing.xs, marginBottom: spacing.base } });

const fieldBox: TextStyle = {
  minHeight: layout.inputHeight,
  borderWidth: EDGE,
  paddingHorizontal: spacing.base,
  paddingVertical: spacing.md,
  // Without the browser's own focus ring.
  outlineStyle: 'solid',
  outlineWidth: 0,
};

/** The thicker edge takes its room from the padding, so that the text stays where it is. */
const focusedBox: TextStyle = {
  borderWidth: FOCUSED_EDGE,
  paddingHorizontal: spacing.base - 1,
  paddingVertical: spacing.md - 1,
};

const standard = StyleSheet.create({
  label: { ...typography.bodySmall, fontWeight: '600', color: colors.text },
  field: {
    ...typography.body,
    ...fieldBox,
    color: colors.text,
    backgroundColor: colors.surface,
    borderColor: colors.borderInput,
    borderRadius: borderRadius.lg,
  },
  placeholder: { color: colors.textTertiary },
  focused: { ...focusedBox, borderColor: colors.action },
  wrong: { borderColor: colors.error },
  locked: { backgroundColor: colors.wash, color: colors.textSecondary },
  hint: { ...typography.footnote, color: colors.textTertiary },
});

const blue = StyleSheet.create({
  label: { ...obType.bodyStrong, color: obColors.ink },
  field: {
    ...obType.body,
    ...fieldBox,
    color: obColors.ink,
    backgroundColor: obColors.surface,
    borderColor: obColors.inputEdge,
    borderRadius: obRadius.field,
  },
  placeholder: { color: obColors.inkMuted },
  focused: { ...focusedBox, borderColor: obColors.action },
  wrong: { borderColor: obColors.danger },
  locked: { backgroundColor: obColors.card, color: obColors.inkBody },
  hint: { ...obType.meta, color: obColors.inkBody },
});
