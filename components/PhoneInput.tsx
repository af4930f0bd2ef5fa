import { useId } from 'react';
import { StyleSheet, Text, TextInput, View, type TextInputProps } from 'react-native';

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
import { PH_MOBILE_REGEX, phoneFieldText } from '@/utils/philippine-mobile';

export const PHONE_INPUT_INVALID_MESSAGE = 'Enter a 10-digit mobile number that starts with 9.';
/** Room for a number with all that was copied along with it. */
const PHONE_INPUT_MAX_LENGTH = 40;

type PhoneInputProps = {
  value: string;
  onChange: (fieldText: string) => void;
  label?: string;
  appearance?: Appearance;
  /** Wins over the field's own check. */
  error?: string;
  /** Turns on the field's own check. */
  errorVisible?: boolean;
  testID?: string;
  returnKeyType?: TextInputProps['returnKeyType'];
  onSubmitEditing?: () => void;
};

export function PhoneInput({
  value,
  onChange,
  label,
  appearance,
  error,
  errorVisible = false,
  testID,
  returnKeyType,
  onSubmitEditing,
}: PhoneInputProps) {
  const messageId = useId();
  const look = appearance === 'original-blue' ? blue : standard;
  const isWrong = errorVisible && value !== '' && !PH_MOBILE_REGEX.test(value.replace(/\s/g, ''));
  const message = error || (isWrong ? PHONE_INPUT_INVALID_MESSAGE : '');

  return (
    <View style={styles.stack} testID={testID}>
      {label ? <Text style={look.label}>{label}</Text> : null}
      <View style={[styles.row, look.row, message ? look.wrong : null]}>
        <View
          style={[styles.prefix, look.prefix]}
          accessible
          accessibilityLabel="+63, Philippines"
          testID={testID && `${testID}-country-code`}
        >
          <Text style={look.text}>+63</Text>
        </View>
        <TextInput
          value={value}
          onChangeText={(text) => onChange(phoneFieldText(text))}
          placeholder="9XX XXX XXXX"
          placeholderTextColor={look.placeholder.color}
          keyboardType="phone-pad"
          autoComplete="tel"
          textContentType="telephoneNumber"
          maxLength={PHONE_INPUT_MAX_LENGTH}
          accessibilityLabel={label ?? 'Phone number'}
          aria-describedby={message ? messageId : undefined}
          aria-invalid={message !== ''}
          returnKeyType={returnKeyType}
          onSubmitEditing={onSubmitEditing && (() => onSubmitEditing())}
          style={[look.text, styles.field]}
        />
      </View>
      <FieldError
        appearance={appearance}
        nativeID={messageId}
        testID={testID && `${testID}-error`}
        text={message}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  stack: { gap: spacing.xs },
  row: {
    flexDirection: 'row',
    minHeight: layout.inputHeight,
    borderWidth: borderWidth.thin,
    overflow: 'hidden',
  },
  prefix: {
    justifyContent: 'center',
    paddingHorizontal: spacing.md,
    borderRightWidth: borderWidth.thin,
  },
  field: { flex: 1, minWidth: 0, padding: spacing.md, outlineStyle: 'solid', outlineWidth: 0 },
});

const standard = StyleSheet.create({
  label: { ...typography.bodySmall, fontWeight: '600', color: colors.text },
  row: {
    borderColor: colors.borderInput,
    borderRadius: borderRadius.lg,
    backgroundColor: colors.surface,
  },
  wrong: { borderColor: colors.error },
  prefix: { backgroundColor: colors.backgroundSecondary, borderRightColor: colors.borderInput },
  text: { ...typography.body, color: colors.text },
  placeholder: { color: colors.textTertiary },
});

const blue = StyleSheet.create({
  label: { ...obType.bodyStrong, color: obColors.ink },
  row: {
    borderColor: obColors.inputEdge,
    borderRadius: obRadius.field,
    backgroundColor: obColors.surface,
  },
  wrong: { borderColor: obColors.danger },
  prefix: { backgroundColor: obColors.soft, borderRightColor: obColors.inputEdge },
  text: { ...obType.body, color: obColors.ink },
  placeholder: { color: obColors.inkMuted },
});
