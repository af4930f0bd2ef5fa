import { StyleSheet, Text, View } from 'react-native';

import type { DisputeRole } from '@/areas/support/disputes/dispute-words';
import { DisputeCard } from '@/areas/support/disputes/DisputeCard';
import { EmptyState } from '@/components/EmptyState';
import { Scale } from '@/components/icons';
import { MorePages } from '@/components/MorePages';
import { ReadList } from '@/components/ReadList';
import { ScreenHeader } from '@/components/ScreenHeader';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePages } from '@/hooks/usePages';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import { useSafeBack } from '@/hooks/useSafeBack';
import { disputePagesQuery } from '@/services/bookings/booking.cache';
import { requiresFreshDisputeList } from '@/services/bookings/dispute-list';

const PROFILE_TABS = {
  customer: Routes.TABS.PROFILE,
  provider: Routes.PROVIDER_TABS.PROVIDER_PROFILE,
} as const;

const NOTHING_YET = {
  customer:
    'If you file a dispute from an eligible completed booking, its progress will appear here.',
  provider:
    'If a customer disputes one of your completed jobs, the case and response action will appear here.',
} as const;

const CARD_LEAST = 420;
const GAP = spacing.md;

export const CustomerDisputesScreen = () => <DisputeInbox role="customer" />;
export const ProviderDisputesScreen = () => <DisputeInbox role="provider" />;

/** All disputes of the signed-in person, on one side of their bookings. */
export function DisputeInbox({ role }: { role: DisputeRole }) {
  const gutter = { paddingHorizontal: usePhoneGutter() };
  const goBack = useSafeBack(PROFILE_TABS[role]);
  return (
    <View style={styles.screen} testID="dispute-inbox">
      <ScreenHeader
        backLabel="Go back"
        onBack={goBack}
        shellIdPrefix="disputes"
        testID="disputes-header"
        title="Disputes"
      />
      <Text style={[styles.subtitle, gutter]}>Evidence, responses, and decisions</Text>
      <Cases role={role} />
    </View>
  );
}

function Cases({ role }: { role: DisputeRole }) {
  const { width, isPhone } = useResponsive();
  const gutter = usePhoneGutter();
  const list = usePages(disputePagesQuery(role));
  const isRefused = requiresFreshDisputeList(list.read.error);
  const cases = isRefused ? undefined : list.read.data;
  return (
    <ReadList
      columns={width - 2 * gutter >= 2 * CARD_LEAST + GAP ? 2 : 1}
      empty={
        <EmptyState
          appearance="original-blue"
          description={NOTHING_YET[role]}
          icon={<Scale color={obColors.inkMuted} size={48} />}
          title="No dispute cases"
        />
      }
      failure="We couldn't load your dispute cases. Please check your connection and try again."
      foot={
        <MorePages
          busyTitle="Loading…"
          failure="Couldn't load earlier cases."
          list={list}
          retrySpoken="Try again to load earlier cases"
          title="Load earlier cases"
        />
      }
      head={cases && <Intro testID={isPhone ? undefined : 'dispute-inbox-wide'} />}
      keyOf={({ id }) => id}
      maxWidth={1080}
      name="Disputes"
      notRefreshed={{
        text: "Couldn't refresh cases.",
        spoken: 'Try again to refresh cases',
      }}
      read={{
        ...list.read,
        data: cases,
        isRefetchError: list.hasRefreshFailed && !isRefused,
      }}
      renderItem={(dispute) => <DisputeCard dispute={dispute} listed={role} />}
    />
  );
}

const Intro = ({ testID }: { testID?: string }) => (
  <View style={styles.intro} testID={testID}>
    <Scale color={obColors.action} size={24} />
    <View style={styles.filling}>
      <Text style={styles.title}>Case record</Text>
      <Text style={styles.text}>Our support team will review each case and message you.</Text>
    </View>
  </View>
);

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  subtitle: { ...obType.meta, color: obColors.inkBody, paddingTop: spacing.md },
  intro: { ...obBox.soft, alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  filling: { flex: 1 },
  title: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
});
