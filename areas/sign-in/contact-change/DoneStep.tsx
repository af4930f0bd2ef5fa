import { StyleSheet, Text } from 'react-native';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import { CancelChange } from '@/areas/sign-in/contact-change/CancelChange';
import type { ContactChange } from '@/areas/sign-in/contact-change/useContactChange';
import { CONTACT_NOUN, outcomeTitle, shownContact } from '@/areas/sign-in/contact-change/words';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { obColors, obType } from '@/components/theme/original-blue';
import type { ContactChangeResult } from '@/services/sign-in/sign-in-details.service';
import { formatDateTime } from '@/utils/manila-date';

type DoneStepProps = { change: ContactChange; result: ContactChangeResult; onLeave: () => void };

/** Says what the accepted code has changed, or will change. */
export function DoneStep({ change, result, onLeave }: DoneStepProps) {
  const { kind } = change;
  const noun = CONTACT_NOUN[kind];

  return (
    <AuthScreen
      appearance="original-blue"
      testID="contact-change-done"
      title={outcomeTitle(kind, result)}
    >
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
          <CancelChange change={change} />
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
