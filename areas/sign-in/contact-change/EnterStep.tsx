import { StyleSheet, Text, View } from 'react-native';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import { CancelChange } from '@/areas/sign-in/contact-change/CancelChange';
import type { ContactChange } from '@/areas/sign-in/contact-change/useContactChange';
import { CONTACT_NOUN, shownContact } from '@/areas/sign-in/contact-change/words';
import { EXAMPLE_EMAIL } from '@/areas/sign-in/sign-in-copy';
import { Button } from '@/components/Button';
import { ColumnInput } from '@/components/ColumnInput';
import { FormError } from '@/components/FormError';
import { Notice } from '@/components/Notice';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { formatDateTime } from '@/utils/manila-date';

const FIELD = {
  phone: {
    label: 'Mobile number',
    placeholder: '0917 123 4567',
    keyboardType: 'phone-pad',
    autoComplete: 'tel',
  },
  email: {
    label: 'Email',
    placeholder: EXAMPLE_EMAIL,
    keyboardType: 'email-address',
    autoComplete: 'email',
  },
} as const;

/** Asks for the new contact, and shows a change that still waits. */
export function EnterStep({ change, onLeave }: { change: ContactChange; onLeave: () => void }) {
  const { kind, details, confirmOnly, isBusy } = change;
  const isPhone = kind === 'phone';
  const noun = CONTACT_NOUN[kind];
  const current = details?.[kind];
  const waiting = details?.waitingChange;
  const phoneTitle = confirmOnly ? "What's your mobile number?" : "What's your new mobile number?";

  return (
    <AuthScreen
      appearance="original-blue"
      testID="contact-change-enter"
      title={isPhone ? phoneTitle : "What's your new email?"}
      subtitle={
        isPhone
          ? "We'll text a code to this number to check it's yours."
          : "We'll email a code to check it's yours."
      }
      onBack={onLeave}
    >
      {current && (
        <Text testID="contact-change-current" style={styles.text}>
          Your {noun} now: <Text style={styles.contact}>{shownContact(kind, current)}</Text>
        </Text>
      )}
      {change.notice !== '' && <Notice testID="contact-change-notice" text={change.notice} />}
      {waiting && (
        <View testID="contact-change-waiting" style={styles.waiting}>
          <Text style={styles.text}>
            A change to your sign-in {CONTACT_NOUN[waiting.kind]} is waiting until{' '}
            {formatDateTime(waiting.effectiveAt)}.
          </Text>
          <CancelChange change={change} />
        </View>
      )}
      <View style={styles.field}>
        <ColumnInput
          {...FIELD[kind]}
          value={change.input}
          onChangeText={change.typeContact}
          editable={!isBusy}
          autoCapitalize="none"
          autoCorrect={false}
          returnKeyType="send"
          onSubmitEditing={change.sendCode}
          testID="contact-change-input"
        />
        <FormError appearance="original-blue" text={change.error} testID="contact-change-error" />
      </View>
      <Button
        appearance="original-blue"
        title="Send me a code"
        loading={isBusy}
        disabled={isBusy || !!waiting}
        onPress={change.sendCode}
      />
      {current && (
        <Text style={styles.tip}>
          Your current {noun} keeps working until the new one is confirmed.
        </Text>
      )}
    </AuthScreen>
  );
}

const styles = StyleSheet.create({
  text: { ...obType.body, color: obColors.inkBody },
  contact: { ...obType.bodyStrong, color: obColors.ink },
  waiting: { ...obBox.edged, gap: spacing.md },
  field: { gap: spacing.sm },
  tip: { ...obType.meta, color: obColors.inkBody },
});
