import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { CodeEntry } from '@/areas/sign-in/entry/useCodeEntry';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { OTPInput } from '@/components/OTPInput';
import { TextLink, type TextLinkProps } from '@/components/TextLink';
import { obColors, obType } from '@/components/theme/original-blue';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';

/** Where an e-mail with a code may be. */
export const CODE_IN_SPAM = "Can't find it? Check spam or junk. It's from Dalvenora PH.";

type SignInCodeStepProps = {
  /** Opens the test ids: "email-code" gives "email-code-clock" and so on. */
  id: string;
  entry: CodeEntry;
  /** How long the code still works, or that it no longer does; null when the service didn't say. */
  clock?: string | null;
  isExpired?: boolean;
  resend: {
    title: string;
    /** The clock that runs until another code may be asked for; null when it may. */
    wait?: string | null;
    waitTestID?: string;
    disabled?: boolean;
    /** Another way to have the code sent. */
    otherWay?: ReactNode;
    errorTestID?: string;
  };
  tips?: string[];
  /** The way to another address, where the page has none of its own. */
  change?: Pick<TextLinkProps, 'lead' | 'text' | 'role' | 'onPress' | 'testID'>;
  /** Notices above the cells. */
  children?: ReactNode;
};

/** Takes a code that was sent, with the ways to another code and to another address. */
export function SignInCodeStep({
  id,
  entry,
  clock = null,
  isExpired = false,
  resend,
  tips = [],
  change,
  children,
}: SignInCodeStepProps) {
  return (
    <>
      {clock !== null && (
        <Text
          testID={`${id}-clock`}
          accessibilityLiveRegion="none"
          style={isExpired ? styles.expired : styles.text}
        >
          {clock}
        </Text>
      )}
      {children}
      <OTPInput
        length={entry.length}
        value={entry.code}
        onChange={entry.type}
        error={entry.error !== ''}
      />
      <FormError appearance="original-blue" text={entry.error} testID={`${id}-error`} />
      <Button
        title="Continue"
        appearance="original-blue"
        loading={entry.isChecking}
        disabled={entry.code.length !== entry.length || isExpired}
        onPress={entry.submit}
      />
      <View style={styles.resend}>
        {resend.wait ? (
          <Text testID={resend.waitTestID} style={[styles.text, styles.centred]}>
            {resend.title} in {resend.wait}
          </Text>
        ) : (
          <Button
            title={resend.title}
            variant={isExpired ? 'secondary' : 'ghost'}
            appearance="original-blue"
            loading={entry.isSending}
            disabled={resend.disabled}
            onPress={() => entry.sendAgain()}
          />
        )}
      </View>
      {!resend.wait && resend.otherWay}
      <FormError appearance="original-blue" text={entry.sendError} testID={resend.errorTestID} />
      {tips.map((tip) => (
        <Text key={tip} style={[styles.text, styles.centred]}>
          {tip}
        </Text>
      ))}
      {change ? <TextLink appearance="original-blue" testID={`${id}-change`} {...change} /> : null}
    </>
  );
}

const styles = StyleSheet.create({
  text: { ...obType.meta, color: obColors.inkBody },
  expired: { ...obType.metaStrong, color: obColors.danger },
  centred: { textAlign: 'center' },
  resend: { minHeight: MIN_TOUCH_TARGET, justifyContent: 'center' },
});
