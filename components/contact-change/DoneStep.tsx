import { StyleSheet, Text } from 'react-native';

import { AuthScreen } from '@/components/AuthScreen';
import type { ContactChange } from '@/components/contact-change/useContactChange';
import { CONTACT_NOUN, shownContact } from '@/components/contact-change/words';
import { FormError } from '@/components/FormError';
import { Button } from '@/components/ui';
import type { ContactChangeResult } from '@/services/sign-in-details.service';
import { obColors, obType } from '@/theme/original-blue';
import { formatDateTime } from '@/utils/manila-date';

type DoneStepProps = { change: ContactChange; result: ContactChangeResult; onLeave: () => void };

/** Says what the accepted code has changed, or will change. */
export function DoneStep({ change, result, onLeave }: DoneStepProps) {
  const { kind, isBusy } = change;
  const noun = CONTACT_NOUN[kind];
  const title = {
    scheduled: 'Your change is saved',
    confirmed: 'Your number is confirmed',
    changed: `Your ${noun} is changed`,
  }[result.status];

  return (
    <AuthScreen appearance="original-blue" testID="contact-change-done" title={title}>
      <Text testID="contact-change-new-value" style={styles.contact}>
        {shownContact(kind, result.value)}
      </Text>
      {result.status === 'changed' && (
        <Text style={styles.text}>
          You now sign in with this {noun}. We signed you out on your other phones and computers.
        </Text>
      )}
      {result.status === 'confirmed' && (
        <Text style={styles.text}>You can now sign in with this number.</Text>
      )}
      {result.status === 'scheduled' && (
        <>
          <Text testID="contact-change-when" style={styles.text}>
            It becomes your sign-in {noun} on {formatDateTime(result.effectiveAt)}. We told your
            current number and email.
          </Text>
          <Text style={styles.text}>Didn&apos;t ask for this? Cancel it now.</Text>
          <FormError appearance="original-blue" text={change.error} testID="contact-change-error" />
          <Button
            appearance="original-blue"
            variant="secondary"
            title="Cancel this change"
            loading={isBusy}
            onPress={change.cancelChange}
          />
        </>
      )}
      <Button appearance="original-blue" title="Done" onPress={onLeave} />
    </AuthScreen>
  );
}

const styles = StyleSheet.create({
  contact: { ...obType.titleLarge, color: obColors.ink },
  text: { ...obType.body, color: obColors.inkBody },
});
