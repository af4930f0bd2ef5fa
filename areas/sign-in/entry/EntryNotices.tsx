import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { WaitlistRoutes } from '@/areas/places/waitlist-routes';
import type { ShownForm } from '@/areas/sign-in/entry/form-choice';
import type { SignInMode } from '@/areas/sign-in/entry/phone-sign-in-flow.store';
import type { AuthMethods } from '@/areas/sign-in/useAuthMethods';
import { Notice } from '@/components/Notice';
import { TextLink } from '@/components/TextLink';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { openUrl } from '@/platform/browser';
import { STORAGE_CLOSED_MESSAGE } from '@/services/http/error-message';
import { useAuthStore } from '@/services/session/auth.store';
import { isSecureStorageOpen } from '@/services/storage/secure-storage';

/** Says why nobody is signed in, and how the connection to the service stands. */
export function StatusNotices({ methods }: { methods: AuthMethods }) {
  const { sessionExpired, isAuthenticated, user } = useAuthStore();
  return (
    <>
      {sessionExpired && <Notice text="You were signed out. Sign in again." />}
      {isAuthenticated && !user?.role && <Notice text="This account can't be used in the app." />}
      {methods.status === 'unavailable' &&
        (isSecureStorageOpen() ? (
          <ConnectionNotice methods={methods} />
        ) : (
          <Notice text={STORAGE_CLOSED_MESSAGE} />
        ))}
    </>
  );
}

function ConnectionNotice({ methods }: { methods: AuthMethods }) {
  if (methods.autoRetrying) {
    return (
      <Text accessibilityLiveRegion="polite" testID="login-still-connecting" style={styles.notice}>
        Still connecting…
      </Text>
    );
  }
  return (
    <View style={styles.offline}>
      <Text style={styles.text}>Can&apos;t connect right now.</Text>
      <TextLink appearance="original-blue" text="Try again" onPress={methods.retry} />
    </View>
  );
}

const MISSING = {
  'email-missing':
    'Email verification code sign-in is not configured on this server yet (requires EMAIL_CODE_SIGN_IN_ENABLED and Resend credentials). Use Password or Phone code instead.',
  'phone-missing':
    'Phone code sign-in is not configured on this server yet. Use Password or Email code instead.',
} as const;

/** Stands where the form of a way would stand that the service has switched off. */
export function MissingMethodNotice({ shown }: { shown: ShownForm }) {
  if (shown !== 'email-missing' && shown !== 'phone-missing') return null;
  return (
    <Text
      testID={shown === 'email-missing' ? 'email-unconfigured-notice' : 'phone-unconfigured-notice'}
      style={styles.notice}
    >
      {MISSING[shown]}
    </Text>
  );
}

/** Without any way to sign in, people can still look around and write to support. */
export function NoMethodNotice({
  mode,
  supportEmail,
}: {
  mode: SignInMode;
  supportEmail: string | null;
}) {
  const router = useRouter();
  return (
    <View testID="auth-no-method" style={styles.group}>
      <Text accessibilityLiveRegion="polite" accessibilityRole="alert" style={styles.notice}>
        {mode === 'login'
          ? "Sign-in isn't working right now. Try again later."
          : "Creating an account isn't available right now. Try again later."}
      </Text>
      <TextLink
        appearance="original-blue"
        text="Browse services"
        role="link"
        testID="auth-browse-services"
        onPress={() =>
          router.push({ pathname: WaitlistRoutes.BROWSE, params: { view: 'catalog' } })
        }
      />
      {supportEmail && (
        <TextLink
          appearance="original-blue"
          text="Contact us"
          role="link"
          testID="login-contact-us"
          onPress={() => void openUrl(`mailto:${supportEmail}`).catch(() => undefined)}
        />
      )}
    </View>
  );
}

const text = { ...obType.meta, color: obColors.ink };
const box = {
  padding: spacing.md,
  borderRadius: obRadius.photo,
  backgroundColor: obColors.soft,
};

const styles = StyleSheet.create({
  text,
  group: { gap: spacing.base },
  notice: { ...text, ...box },
  offline: {
    ...box,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: spacing.sm,
  },
});
