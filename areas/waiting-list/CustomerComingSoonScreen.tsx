import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import { WaitlistRoutes } from '@/areas/places/waitlist-routes';
import { JoinedView } from '@/areas/waiting-list/JoinedView';
import { OnListNotice } from '@/areas/waiting-list/OnListNotice';
import { useComingSoonScreen } from '@/areas/waiting-list/useComingSoonScreen';
import { useIsTownOpen } from '@/areas/waiting-list/useIsTownOpen';
import { WAITLIST_KEPT_FIRST } from '@/areas/waiting-list/useMyWaitlistEntries';
import { isServiceReason } from '@/areas/waiting-list/waitlist-form/rules';
import { WaitlistForm } from '@/areas/waiting-list/waitlist-form/WaitlistForm';
import { WebsitePlaceGate } from '@/areas/waiting-list/WebsitePlaceGate';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useWaitlistFlow } from '@/services/places/waitlist-flow.store';

function reasonLine(reason: string | undefined, place: string): string {
  if (reason === 'service_closed') return `This service is not open in ${place} yet.`;
  if (reason === 'no_providers_yet')
    return `No Service Providers are available for this service in ${place} yet.`;
  return `Dalvenora is not open in ${place} yet.`;
}

/** For customers whose place, or whose wanted service there, isn't open yet. */
export function CustomerComingSoonScreen() {
  const router = useRouter();
  const screen = useComingSoonScreen('customer');
  const { listOpen, joined, isSignedIn } = screen;
  const handedOutside = useWaitlistFlow((state) => state.justOutside);
  const handedReason = useWaitlistFlow((state) => state.reason);
  const { place } = screen.website;
  const reason = handedReason ?? place?.reason;
  const isTownOpen = useIsTownOpen(place);
  // An open town isn't called closed: what is missing there is the service, or the address lies outside. Whoever set a pin
  // was refused for that place, whether it was said so or not.
  const isPinOutside =
    isTownOpen === true &&
    place?.lat !== undefined &&
    !place.serviceCategoryIds?.length &&
    !isServiceReason(reason);
  const justOutside = handedOutside || isPinOutside;
  const placeName = justOutside && isTownOpen ? 'your area' : screen.placeName;
  const waitsForService =
    !justOutside &&
    Boolean(place?.serviceCategoryIds?.length) &&
    // A service that is still to come is handed over without a reason.
    (reason ? isTownOpen === true && !isServiceReason(reason) : isTownOpen !== false);
  const shownReason = waitsForService ? 'no_providers_yet' : reason;
  const isForService = isServiceReason(shownReason);

  if (joined) {
    return (
      <JoinedView
        title="Thanks for your interest"
        subtitle={
          screen.isConfirmed ? `You're on the list for ${joined.city}.` : WAITLIST_KEPT_FIRST
        }
        isSignedIn={isSignedIn}
        audience="customer"
        testID="waitlist-joined"
      />
    );
  }

  const [wanted, opens] = isForService ? ['this service', 'it opens'] : ['Dalvenora', 'we open'];
  let subtitle: string | undefined;
  if (!screen.settingsLoading) {
    subtitle = listOpen
      ? `Join the waiting list to tell us you want ${wanted} in ${placeName}. We'll notify you as soon as ${opens} there.`
      : 'Dalvenora is coming to more places soon.';
  }
  return (
    <AuthScreen
      appearance="original-blue"
      title={isForService ? "This service isn't in your area yet" : "We're not in your area yet"}
      subtitle={subtitle}
      onBack={screen.goBack}
      audience="customer"
      testID="waitlist-coming-soon"
    >
      {screen.listedCity ? <OnListNotice city={screen.listedCity} /> : null}
      {listOpen ? (
        <View style={styles.card} testID="waitlist-not-open-card">
          <Text accessibilityRole="header" style={styles.heading}>
            Not open here yet
          </Text>
          <Text style={styles.reason}>{reasonLine(shownReason, placeName)}</Text>
          <Text style={styles.note}>
            What happens next: leave your name, mobile number or email, and the services you want.
            We track requests by town and service so we know where to open next, and we will reach
            out once it is available.
          </Text>
        </View>
      ) : null}
      <WebsitePlaceGate place={screen.website}>
        <WaitlistForm
          {...screen.form}
          justOutside={justOutside || waitsForService}
          reason={reason}
          onBrowse={() => router.push(WaitlistRoutes.BROWSE)}
          areaOpenAction={
            isSignedIn
              ? { label: 'Get a free quote', onPress: () => router.push(Routes.TABS.HOME) }
              : { label: 'Create your account', onPress: () => router.push(Routes.AUTH.LOGIN) }
          }
        />
      </WebsitePlaceGate>
    </AuthScreen>
  );
}

const styles = StyleSheet.create({
  card: { ...obBox.soft, gap: spacing.sm },
  heading: { ...obType.title, color: obColors.ink },
  reason: { ...obType.body, color: obColors.ink },
  note: { ...obType.meta, color: obColors.inkBody },
});
