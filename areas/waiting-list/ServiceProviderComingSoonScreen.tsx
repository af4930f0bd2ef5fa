import { useRouter } from 'expo-router';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import { JoinedView } from '@/areas/waiting-list/JoinedView';
import { OnListNotice } from '@/areas/waiting-list/OnListNotice';
import { useComingSoonScreen } from '@/areas/waiting-list/useComingSoonScreen';
import { WAITLIST_KEPT_FIRST } from '@/areas/waiting-list/useMyWaitlistEntries';
import { WaitlistForm } from '@/areas/waiting-list/waitlist-form/WaitlistForm';
import { WebsitePlaceGate } from '@/areas/waiting-list/WebsitePlaceGate';
import { Routes } from '@/constants/routes';

/** For Service Providers in whose town nobody is being taken on yet. */
export function ServiceProviderComingSoonScreen() {
  const router = useRouter();
  const screen = useComingSoonScreen('provider');
  const { joined } = screen;

  if (joined) {
    return (
      <JoinedView
        title={joined.firstName ? `Thanks, ${joined.firstName}!` : 'Thanks!'}
        subtitle={
          screen.isConfirmed
            ? `You're on the list for Service Provider applications in ${joined.city}.`
            : WAITLIST_KEPT_FIRST
        }
        isSignedIn={screen.isSignedIn}
        audience="service_provider"
        testID="waitlist-provider-joined"
      />
    );
  }

  let subtitle: string | undefined;
  if (!screen.settingsLoading) {
    subtitle = screen.listOpen
      ? `We're not looking for Service Providers in ${screen.placeName} yet. Leave your details and we'll invite you to apply when we start there.`
      : "We're not taking Service Provider sign-ups here yet. Check back later.";
  }
  return (
    <AuthScreen
      appearance="original-blue"
      title="Coming soon near you"
      subtitle={subtitle}
      onBack={screen.goBack}
      audience="service_provider"
      testID="waitlist-provider-coming-soon"
    >
      {screen.listedCity ? <OnListNotice city={screen.listedCity} /> : null}
      <WebsitePlaceGate place={screen.website}>
        <WaitlistForm
          {...screen.form}
          areaOpenAction={{
            label: 'Start your application',
            // An application that led here goes on from below.
            onPress: () => router.dismissTo(Routes.PROVIDER_ONBOARDING.ROLE_SELECT),
          }}
        />
      </WebsitePlaceGate>
    </AuthScreen>
  );
}
