import { StyleSheet, Text } from 'react-native';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import type { ContactChange } from '@/areas/sign-in/contact-change/useContactChange';
import {
  CONTACT_CHANGE_WORDS,
  CONTACT_NOUN,
  shownContact,
} from '@/areas/sign-in/contact-change/words';
import { CODE_IN_SPAM, SignInCodeStep } from '@/areas/sign-in/entry/SignInCodeStep';
import { obColors, obType } from '@/components/theme/original-blue';

const { codeTip } = CONTACT_CHANGE_WORDS;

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
      <SignInCodeStep
        id="contact-change"
        entry={{
          length: codeLength,
          code,
          error,
          sendError: '',
          isChecking: isBusy,
          isSending: false,
          type: change.typeCode,
          submit: change.checkCode,
          sendAgain: change.sendCode,
        }}
        resend={{ title: 'Send a new code', disabled: isBusy }}
        tips={[kind === 'email' ? `${codeTip} ${CODE_IN_SPAM}` : codeTip]}
      />
    </AuthScreen>
  );
}

const styles = StyleSheet.create({
  contact: { ...obType.bodyStrong, color: obColors.ink },
});
