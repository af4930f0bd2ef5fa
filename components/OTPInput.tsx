import { useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';

import { borderRadius, borderWidth, colors, spacing, typography } from '@/components/theme/tokens';
import { SPOKEN_AS } from '@/platform/control-extras';

type OTPInputProps = {
  length?: number;
  value: string;
  onChange: (code: string) => void;
  error?: boolean;
};

/** One hidden field, drawn as a row of digit cells. */
export function OTPInput({ length = 6, value, onChange, error = false }: OTPInputProps) {
  const field = useRef<TextInput>(null);
  const [focused, setFocused] = useState(false);

  // The field takes more than the code: a pasted one may have blanks or a dash in it.
  const type = (text: string) => {
    const code = text.replace(/[^0-9]/g, '').slice(0, length);
    if (code !== value) onChange(code);
  };

  const openKeyboard = () => {
    // A field keeps the focus when the keyboard is put away, and focusing it again would do nothing.
    if (field.current?.isFocused()) field.current.blur();
    field.current?.focus();
  };

  return (
    <Pressable
      onPress={openKeyboard}
      accessible
      {...SPOKEN_AS.codeCells}
      accessibilityLabel={`Verification code input, ${value.length} of ${length} digits entered`}
      accessibilityHint="Tap to enter verification code"
    >
      <View
        style={styles.cells}
        accessibilityElementsHidden
        importantForAccessibility="no-hide-descendants"
        aria-hidden
      >
        {Array.from({ length }, (_, index) => {
          const digit = value[index] ?? '';
          return (
            <View
              key={index}
              testID={`otp-cell-${index}`}
              style={[
                styles.cell,
                focused && index === value.length && styles.next,
                error && styles.wrong,
                digit !== '' && styles.filled,
              ]}
            >
              <Text style={styles.digit} maxFontSizeMultiplier={2}>
                {digit}
              </Text>
            </View>
          );
        })}
      </View>
      <TextInput
        ref={field}
        value={value}
        onChangeText={type}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        autoFocus
        caretHidden
        keyboardType="number-pad"
        textContentType="oneTimeCode"
        autoComplete="sms-otp"
        accessibilityLabel={`Enter ${length}-digit code`}
        style={styles.field}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  cells: { flexDirection: 'row', justifyContent: 'center', gap: spacing.sm },
  cell: {
    width: 48,
    height: 56,
    flexShrink: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: borderWidth.thin,
    borderColor: colors.borderInput,
    borderRadius: borderRadius.md,
    backgroundColor: colors.surface,
  },
  next: { borderColor: colors.primary, borderWidth: borderWidth.thick },
  wrong: { borderColor: colors.error },
  filled: { borderColor: colors.primary },
  digit: { ...typography.h2, color: colors.text, textAlign: 'center' },
  // Android gives no focus to a view without any size, and no code from an SMS to one that is wholly transparent.
  // As tall as the cells, it takes them along when the page scrolls it clear of the keyboard.
  field: { position: 'absolute', top: 0, bottom: 0, width: 1, padding: 0, opacity: 0.01 },
});
