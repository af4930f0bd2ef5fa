import { StyleSheet, View, type TextInputProps } from 'react-native';

import { Button } from '@/components/Button';
import { Input } from '@/components/Input';
import { spacing } from '@/components/theme/tokens';
import type { VoiceReviewer } from '@/services/feedback/voice-feedback.types';

type Field = TextInputProps & { name: keyof VoiceReviewer };

const FIELDS: readonly Field[] = [
  {
    name: 'reviewerName',
    placeholder: 'Your name (optional)',
    maxLength: 120,
    testID: 'voice-reviewer-name',
  },
  {
    name: 'reviewerPhone',
    placeholder: 'Phone number (optional)',
    keyboardType: 'phone-pad',
    maxLength: 40,
    testID: 'voice-reviewer-phone',
  },
  {
    name: 'reviewerEmail',
    placeholder: 'Email address (optional)',
    keyboardType: 'email-address',
    autoCapitalize: 'none',
    maxLength: 160,
    testID: 'voice-reviewer-email',
  },
];

type ReviewerDetailsProps = {
  details: VoiceReviewer;
  disabled: boolean;
  isOpen: boolean;
  onToggle: () => void;
  onChange: (details: VoiceReviewer) => void;
};

/** For testers who'd like to be asked back. */
export const ReviewerDetails = ({
  details,
  disabled,
  isOpen,
  onToggle,
  onChange,
}: ReviewerDetailsProps) => (
  <View testID="voice-reviewer-details-block">
    <Button
      aria-expanded={isOpen}
      disabled={disabled}
      fullWidth={false}
      onPress={onToggle}
      size="sm"
      style={styles.toggle}
      testID="voice-reviewer-details-toggle"
      title={isOpen ? 'Hide your details' : 'Your details (optional)'}
      variant="ghost"
    />
    {isOpen ? (
      <View testID="voice-reviewer-inputs">
        {FIELDS.map(({ name, ...field }) => (
          <Input
            key={name}
            editable={!disabled}
            onChangeText={(text) => onChange({ ...details, [name]: text })}
            value={details[name] ?? ''}
            {...field}
          />
        ))}
      </View>
    ) : null}
  </View>
);

const styles = StyleSheet.create({
  toggle: { alignSelf: 'flex-start', marginLeft: -spacing.md },
});
