import { AuthScreen } from '@/areas/frames/AuthScreen';
import { ProviderMarketCheck } from '@/areas/places/ProviderMarketCheck';
import { SERVICE_PROVIDER_ENTRY } from '@/areas/sign-in/entry/entry-context';
import { EntryForms } from '@/areas/sign-in/entry/EntryForms';
import { StatusNotices } from '@/areas/sign-in/entry/EntryNotices';
import type { SignInMode } from '@/areas/sign-in/entry/phone-sign-in-flow.store';
import { useAuthEntry } from '@/areas/sign-in/entry/useAuthEntry';
import { SegmentedControl } from '@/components/SegmentedControl';
import { TextLink } from '@/components/TextLink';

const ROLE_OPTIONS = [
  { value: 'customer', label: 'Customer' },
  { value: SERVICE_PROVIDER_ENTRY, label: 'Service Provider' },
];

/** The sign-in screen and, in register mode, the one that creates an account. */
export function AuthEntry({ mode }: { mode: SignInMode }) {
  const entry = useAuthEntry(mode);
  const { isLogin, isProvider, isFullEntry, hasInvite, heading, methods, phoneRequest } = entry;
  const hasOtherMode =
    isFullEntry || (methods.status === 'ready' && (entry.anyCodeOn || entry.socialAlone));

  return (
    <AuthScreen
      appearance="original-blue"
      testID={mode}
      title={heading.title}
      subtitle={heading.subtitle}
      wideLabel={isLogin ? 'Sign in' : 'Create account'}
      audience={isProvider ? 'service_provider' : 'customer'}
      overlay={phoneRequest.captchaModal}
    >
      <StatusNotices methods={methods} />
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
          appearance="original-blue"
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
