import { AuthScreen } from '@/components/AuthScreen';
import { ProviderMarketCheck } from '@/components/ProviderMarketCheck';
import { SegmentedControl } from '@/components/SegmentedControl';
import { SERVICE_PROVIDER_ENTRY } from '@/components/sign-in/entry-context';
import { EntryForms } from '@/components/sign-in/EntryForms';
import { StatusNotices } from '@/components/sign-in/EntryNotices';
import { useAuthEntry } from '@/components/sign-in/useAuthEntry';
import { TextLink } from '@/components/TextLink';
import { useAuthStore } from '@/stores/auth.store';
import type { SignInMode } from '@/stores/phone-sign-in-flow.store';

const ROLE_OPTIONS = [
  { value: 'customer', label: 'Customer' },
  { value: SERVICE_PROVIDER_ENTRY, label: 'Service Provider' },
];

/** The sign-in screen and, in register mode, the one that creates an account. */
export function AuthEntry({ mode }: { mode: SignInMode }) {
  const entry = useAuthEntry(mode);
  const { isLogin, isProvider, isFullEntry, hasInvite, heading, methods, phoneRequest } = entry;
  const sessionExpired = useAuthStore((state) => state.sessionExpired);
  const hasOtherMode =
    isFullEntry || (methods.status === 'ready' && (entry.anyCodeOn || entry.socialAlone));

  return (
    <AuthScreen
      whiteCanvas
      flatBrand
      testID={mode}
      title={heading.title}
      subtitle={heading.subtitle}
      wideLabel={isLogin ? 'Sign in' : 'Create account'}
      audience={isProvider ? 'service_provider' : 'customer'}
      overlay={phoneRequest.captchaModal}
    >
      <StatusNotices sessionExpired={sessionExpired} methods={methods} />
      {isFullEntry && !hasInvite && (
        <SegmentedControl
          accessibilityLabel="Account role"
          options={ROLE_OPTIONS}
          selected={isProvider ? SERVICE_PROVIDER_ENTRY : 'customer'}
          onSelect={(value) =>
            entry.changeRole(value === SERVICE_PROVIDER_ENTRY ? 'provider' : 'customer')
          }
        />
      )}
      {hasOtherMode && (
        <TextLink
          role="link"
          text={isLogin ? 'Create a free account' : 'Already have an account? Sign in'}
          disabled={entry.anythingBusy}
          onPress={entry.changeMode}
        />
      )}
      {entry.needsArea ? (
        <ProviderMarketCheck onEligible={entry.confirmArea} />
      ) : (
        <EntryForms entry={entry} />
      )}
    </AuthScreen>
  );
}
