import { useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View, type TextInput } from 'react-native';

import { useCaptchaRequest } from '@/areas/sign-in/captcha/useCaptchaRequest';
import { PasswordForm } from '@/areas/sign-in/password/PasswordForm';
import { useSignInPress } from '@/areas/sign-in/useSignInPress';
import { Button } from '@/components/Button';
import { ColumnInput } from '@/components/ColumnInput';
import { PASSWORD, USERNAME } from '@/components/field-kinds';
import { FormError } from '@/components/FormError';
import { TextLink } from '@/components/TextLink';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useAuthStore } from '@/services/session/auth.store';
import type { User } from '@/services/session/signed-in-user';
import { identifierKind, sendPassword } from '@/services/sign-in/password-auth.service';

const IDENTIFIER_MESSAGE = 'Enter your mobile number or email.';
const FAILED_MESSAGE = "Couldn't sign in. Check your details and try again.";

type PasswordSignInFormProps = {
  disabled?: boolean;
  onSignedIn: (user: User, publicService: string | null) => void;
  /** Without it, the way to a new password isn't offered. */
  forgotPassword?: () => void;
  /** The service page that the person came from. */
  publicService: string | null;
  initialIdentifier?: string;
  onTyping?: (identifier: string) => void;
};

/** Signs in with a mobile number or an e-mail address and a password. */
export function PasswordSignInForm({
  disabled = false,
  onSignedIn,
  forgotPassword,
  publicService,
  initialIdentifier = '',
  onTyping,
}: PasswordSignInFormProps) {
  const { run, captchaModal } = useCaptchaRequest<unknown>();
  const [identifier, setIdentifier] = useState(initialIdentifier);
  const [password, setPassword] = useState('');
  const [isShown, setIsShown] = useState(false);
  const [identifierError, setIdentifierError] = useState('');
  const [formError, setFormError] = useState('');
  const passwordField = useRef<TextInput>(null);

  const pressing = useSignInPress({
    what: 'sign in by password',
    async send() {
      // Refused when the form has left the screen meanwhile, so that a late answer signs nobody in.
      const answer = await run((captchaToken) => sendPassword(identifier, password, captchaToken));
      useAuthStore.getState().acceptSignedInSession(answer);
      const { user } = useAuthStore.getState();
      if (!user) throw new Error(FAILED_MESSAGE);
      setPassword('');
      onSignedIn(user, publicService);
    },
    failed: FAILED_MESSAGE,
    tell: setFormError,
  });
  const isWorking = pressing.isBusy;

  const signIn = () => {
    if (isWorking || disabled) return;
    if (!identifierKind(identifier)) setIdentifierError(IDENTIFIER_MESSAGE);
    else if (password) {
      setFormError('');
      pressing.press();
    }
  };

  const isLocked = disabled || isWorking;
  return (
    <PasswordForm testID="login-password-form">
      <ColumnInput
        {...USERNAME}
        label="Mobile number or email"
        value={identifier}
        onChangeText={(text) => {
          setIdentifier(text);
          setIdentifierError('');
          setFormError('');
          onTyping?.(text);
        }}
        error={identifierError}
        editable={!isLocked}
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordField.current?.focus()}
        testID="login-password-identifier"
      />
      <View style={styles.passwordRow}>
        <View style={styles.password}>
          <ColumnInput
            {...PASSWORD}
            ref={passwordField}
            label="Password"
            value={password}
            onChangeText={(text) => {
              setPassword(text);
              setFormError('');
              onTyping?.(identifier);
            }}
            editable={!isLocked}
            secureTextEntry={!isShown}
            maxLength={512}
            returnKeyType="go"
            onSubmitEditing={signIn}
            testID="login-password"
          />
        </View>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={isShown ? 'Hide password' : 'Show password'}
          onPress={() => setIsShown(!isShown)}
          style={({ pressed }) => [styles.show, pressed && styles.pressed]}
        >
          <Text style={styles.showText}>{isShown ? 'Hide' : 'Show'}</Text>
        </Pressable>
      </View>
      <FormError appearance="original-blue" text={formError} />
      {forgotPassword && (
        <TextLink
          appearance="original-blue"
          text="Forgot password?"
          disabled={isLocked}
          onPress={forgotPassword}
          style={styles.forgot}
        />
      )}
      <Button
        appearance="original-blue"
        title="Sign in"
        loading={isWorking}
        disabled={disabled || !identifier.trim() || !password}
        onPress={signIn}
      />
      {captchaModal}
    </PasswordForm>
  );
}

const styles = StyleSheet.create({
  passwordRow: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.sm },
  password: { flex: 1 },
  show: {
    minWidth: 52,
    minHeight: obSize.button,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.6 },
  showText: { ...obType.bodyStrong, color: obColors.action },
  forgot: { alignSelf: 'flex-end' },
});
