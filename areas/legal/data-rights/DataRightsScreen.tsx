import { useQuery } from '@tanstack/react-query';
import { RefreshControl, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { DSR_FLOWS } from '@/areas/legal/data-rights/data-rights-words';
import { PastRequests } from '@/areas/legal/data-rights/PastRequests';
import { PendingConsents } from '@/areas/legal/data-rights/PendingConsents';
import { RequestForm } from '@/areas/legal/data-rights/RequestForm';
import { RequestReceived } from '@/areas/legal/data-rights/RequestReceived';
import { type DataRequest, useDataRequest } from '@/areas/legal/data-rights/useDataRequest';
import { AlertTriangle, FileText } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { Revealed, RevealingScrollView } from '@/components/RevealingScrollView';
import { ScreenHeader } from '@/components/ScreenHeader';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { buildSettings } from '@/constants/build-settings';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import { dataRequestsQuery, pendingConsentsQuery } from '@/services/legal/compliance.cache';

const INTRO =
  'Under the Philippine Data Privacy Act (RA 10173), you have the right to access, correct, and request the deletion of personal data we hold about you. Submit a request below and our current target is for the Data Protection Officer to respond within 15 days.';

export const ProviderDataRightsScreen = () => (
  <DataRightsScreen backFallback={Routes.PROVIDER.ACCOUNT_MANAGEMENT} />
);

type DataRightsScreenProps = { backFallback?: string };

/** Asking for one's data, its correction or its deletion, and agreeing to policies that have changed. */
export function DataRightsScreen({
  backFallback = Routes.CUSTOMER.ACCOUNT_MANAGEMENT,
}: DataRightsScreenProps) {
  const { isPhone } = useResponsive();
  const gutter = usePhoneGutter();
  const foot = useSafeAreaInsets().bottom + spacing.xl;
  const consents = useQuery(pendingConsentsQuery);
  const requests = useSteadyRead(useQuery(dataRequestsQuery));
  const request = useDataRequest();
  const { flow, sent } = request;
  const readAgain = () => {
    void consents.refetch();
    void requests.refetch();
  };
  return (
    <View style={styles.page}>
      <ScreenHeader fallback={backFallback} testID="data-rights-header" title="Data rights" />
      <RevealingScrollView
        // Each view begins at its top.
        key={sent ? 'sent' : (flow?.key ?? 'main')}
        contentContainerStyle={[styles.column, { paddingBottom: foot, paddingHorizontal: gutter }]}
        keyboardShouldPersistTaps="handled"
        refreshControl={
          <RefreshControl
            colors={[obColors.action]}
            onRefresh={readAgain}
            refreshing={consents.isRefetching || requests.isRefetching}
          />
        }
      >
        <View style={styles.parts}>
          <View style={styles.intro}>
            <Text accessibilityRole="header" style={styles.title}>
              Your rights under the Data Privacy Act
            </Text>
            <Text style={styles.words}>{INTRO}</Text>
          </View>
          {sent ? (
            <Revealed>
              <RequestReceived {...sent} onDone={request.dismiss} />
            </Revealed>
          ) : flow ? (
            <Revealed>
              <RequestForm flow={flow} request={request} />
            </Revealed>
          ) : (
            <>
              <PendingConsents read={consents} />
              <View
                style={isPhone ? styles.sections : styles.wide}
                testID={isPhone ? undefined : 'data-rights-wide'}
              >
                <View style={!isPhone && styles.half}>
                  <Options onChoose={request.open} />
                </View>
                <View style={!isPhone && styles.half}>
                  <PastRequests read={requests} />
                </View>
              </View>
            </>
          )}
        </View>
      </RevealingScrollView>
    </View>
  );
}

const Options = ({ onChoose }: { onChoose: DataRequest['open'] }) => (
  <View>
    <SectionTitle title="Choose what you need" />
    {DSR_FLOWS.map((flow, index) => (
      <ListRow
        key={flow.key}
        accessibilityHint={flow.shortDescription}
        accessibilityLabel={flow.title}
        appearance="original-blue"
        destructive={flow.key === 'erasure'}
        icon={flow.key === 'erasure' ? AlertTriangle : FileText}
        onPress={() => onChoose(flow)}
        separator={index < DSR_FLOWS.length - 1}
        subtitle={flow.shortDescription}
        title={flow.title}
      />
    ))}
    <Text style={styles.note}>
      For anything else about your data, tap Message support, write &quot;Privacy request&quot; and
      choose Talk to a person, or email {buildSettings.supportEmail}.
    </Text>
  </View>
);

const styles = StyleSheet.create({
  page: { backgroundColor: obColors.surface, flex: 1 },
  column: {
    alignSelf: 'center',
    maxWidth: 1180,
    paddingTop: spacing.base,
    width: '100%',
  },
  parts: { gap: spacing.lg },
  intro: { gap: spacing.sm },
  title: { ...obType.titleLarge, color: obColors.ink },
  words: { ...obType.body, color: obColors.inkBody },
  sections: { gap: spacing.lg },
  wide: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.xl },
  half: { flex: 1 },
  note: { ...obType.meta, color: obColors.inkBody, marginTop: spacing.md },
});
