import { StyleSheet, Text } from 'react-native';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import type { ContactChange } from '@/areas/sign-in/contact-change/useContactChange';
import {
  CONTACT_CHANGE_WORDS,
  CONTACT_NOUN,
  shownContact,
} from '@/areas/sign-in/contact-change/words';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { OTPInput } from '@/components/OTPInput';
import { obColors, obType } from '@/components/theme/original-blue';

/** Takes the code that went to the new contact. */
export function NewCodeStep({ change }: { change: ContactChange }) {
  const { kind, code, codeLength, error, isBusy } = change;
  return (
    <AuthScreen
      appearance="original-blue"
      testID="contact-change-code"
      title="Enter your code"
      subtitle={
        <>
          {kind === 'phone' ? 'We texted a code to' : 'We emailed a code to'}{' '}
          <Text style={styles.contact}>{shownContact(kind, change.sentTo)}</Text>
        </>
      }
      onBack={change.startOver}
      backLabel={`Use a different ${CONTACT_NOUN[kind]}`}
    >
      <OTPInput length={codeLength} value={code} onChange={change.typeCode} error={error !== ''} />
      <FormError appearance="original-blue" text={error} testID="contact-change-error" />
      <Button
        appearance="original-blue"
        title="Continue"
        loading={isBusy}
        disabled={code.length !== codeLength}
        onPress={change.checkCode}
      />
      <Button
        appearance="original-blue"
        variant="ghost"
        title="Send a new code"
        disabled={isBusy}
        onPress={change.sendCode}
      />
      <Text style={styles.tip}>
        {CONTACT_CHANGE_WORDS.codeTip}
        {kind === 'email' && " Can't find it? Check spam or junk. It's from Dalvenora PH."}
      </Text>
    </AuthScreen>
  );
}

const styles = StyleSheet.create({
  contact: { ...obType.bodyStrong, color: obColors.ink },
  tip: { ...obType.meta, color: obColors.inkBody, textAlign: 'center' },
});
