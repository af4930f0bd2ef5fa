import { useRouter } from 'expo-router';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { DEMO_MODE } from '@/areas/sign-in/demo-login.service';
import { EmailSignInForm } from '@/areas/sign-in/entry/EmailSignInForm';
import { MissingMethodNotice, NoMethodNotice } from '@/areas/sign-in/entry/EntryNotices';
import { InviteCodeField } from '@/areas/sign-in/entry/InviteCodeField';
import { LegalConsentNotice } from '@/areas/sign-in/entry/LegalConsentNotice';
import { MethodTabs } from '@/areas/sign-in/entry/MethodTabs';
import { PhoneCodeForm } from '@/areas/sign-in/entry/PhoneCodeForm';
import { TestAccounts } from '@/areas/sign-in/entry/TestAccounts';
import type { AuthEntryState } from '@/areas/sign-in/entry/useAuthEntry';
import { PasswordProofFields } from '@/areas/sign-in/password/PasswordProofFields';
import { PasswordSignInForm } from '@/areas/sign-in/password/PasswordSignInForm';
import { SocialSignInSection } from '@/areas/sign-in/social/SocialSignInSection';
import { Revealed } from '@/components/RevealingScrollView';
import { TextLink } from '@/components/TextLink';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { continueAfterSignIn } from '@/services/session/post-sign-in-routing.service';

/** The ways in that are offered: one form, social sign-in, and the links to the other ways. */
export function EntryForms({ entry }: { entry: AuthEntryState }) {
  const router = useRouter();
  const { mode, isLogin, isProvider, isFullEntry, hasInvite, service, methods, selection } = entry;
  const { shown, hasMainForm, passwordResetOn, socialOn } = selection;
  const isReady = methods.status === 'ready';
  const hasTabs = isFullEntry && isReady && (entry.hasPasswordTab || entry.anyCodeOn);

  const socialSection = isReady &&
    (entry.socialAlone || ((hasMainForm || socialOn) && !hasInvite)) && (
      <SocialSignInSection
        social={methods.social}
        supportEmail={methods.supportEmail}
        divider={hasMainForm || shown === 'email-missing' || shown === 'phone-missing'}
        dividerPosition={isLogin ? 'before' : 'after'}
        disabled={entry.isFormBusy}
        onBusyChange={entry.setSocialBusy}
      />
    );

  return (
    <>
      {!isLogin && socialSection}
      {hasTabs && (
        <MethodTabs
          hasPassword={entry.hasPasswordTab}
          active={selection.activeTab}
          disabled={entry.anythingBusy}
          onSelect={entry.selectTab}
        />
      )}
      {isProvider && hasMainForm && <InviteCodeField onTyping={entry.keepForm} />}
      {shown && (
        <Revealed call={entry.picks}>
          <View style={styles.form}>
            {shown === 'password-sign-in' && (
              <PasswordSignInForm
                disabled={entry.socialBusy}
                publicService={service}
                onSignedIn={(user, from) => continueAfterSignIn(router, user, from)}
                forgotPassword={passwordResetOn ? entry.forgotPassword : undefined}
                initialIdentifier={entry.typed.identifier}
                onTyping={(identifier) => entry.type({ identifier })}
              />
            )}
            {shown === 'password-sign-up' && (
              <PasswordProofFields
                intent="sign_up"
                methods={methods}
                disabled={entry.socialBusy}
                publicService={service}
                initialIdentifier={entry.typed.identifier}
                onTyping={(identifier) => entry.type({ identifier })}
              />
            )}
            {shown === 'email-code' && (
              <EmailSignInForm
                mode={mode}
                codeLength={methods.codeLength}
                disabled={entry.socialBusy}
                publicService={service}
                initialEmail={entry.typed.email}
                onTyping={(email) => entry.type({ email })}
              />
            )}
            {shown === 'phone-code' && (
              <PhoneCodeForm
                request={entry.phoneRequest}
                methods={methods}
                hasChannelChoice={selection.hasChannelChoice}
                isBlocked={entry.socialBusy}
                onTyping={entry.keepForm}
              />
            )}
            <MissingMethodNotice shown={shown} />
          </View>
        </Revealed>
      )}
      {isReady && !shown && !socialOn && (
        <NoMethodNotice mode={mode} supportEmail={methods.supportEmail} />
      )}
      {methods.status === 'loading' && (
        <ActivityIndicator accessibilityLabel="Loading" color={obColors.action} />
      )}
      {isLogin && socialSection}
      <OtherWays entry={entry} />
      <LegalConsentNotice testIDPrefix="login" />
    </>
  );
}

function OtherWays({ entry }: { entry: AuthEntryState }) {
  const router = useRouter();
  const { isLogin, isProvider, methods, selection, anythingBusy, choose } = entry;
  const { shown, passwordOn, passwordResetOn, isCodeMode } = selection;
  const byPassword = shown === 'password-sign-in';
  const byCode = shown === 'email-code' || shown === 'phone-code';
  const hasBothCodes = methods.email && methods.phone && methods.status !== 'loading';

  return (
    <>
      {isLogin && passwordOn && entry.anyCodeOn && (
        <TextLink
          appearance="original-blue"
          text={byPassword ? 'Use a code instead' : 'Use my password'}
          disabled={anythingBusy}
          onPress={() =>
            byPassword
              ? choose({ form: 'code', phonePreferred: !methods.email && methods.phone })
              : choose({ form: 'password' })
          }
        />
      )}
      {isCodeMode && hasBothCodes && (
        <TextLink
          appearance="original-blue"
          text={shown === 'phone-code' ? 'Use my email instead' : 'Use my mobile number instead'}
          disabled={anythingBusy}
          onPress={entry.switchCodeForm}
        />
      )}
      {(byCode || (byPassword && !passwordResetOn)) && (
        <TextLink
          appearance="original-blue"
          text="Can't get in?"
          testID="login-cant-get-in"
          onPress={() => router.push(Routes.AUTH.CANT_GET_IN)}
        />
      )}
      {DEMO_MODE && shown === 'phone-code' && (
        <TestAccounts onError={entry.phoneRequest.setError} />
      )}
      {!entry.isFullEntry && !entry.hasInvite && (
        <TextLink
          appearance="original-blue"
          text={isProvider ? 'Back to customer sign-in' : 'Become a Service Provider'}
          testID={isProvider ? 'login-provider-chosen' : 'login-become-provider'}
          onPress={() => entry.changeRole(isProvider ? 'customer' : 'provider')}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ form: { gap: spacing.base } });
