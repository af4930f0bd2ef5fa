import { useQuery } from '@tanstack/react-query';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { APPLICATION_FORM_MAX_WIDTH } from '@/areas/onboarding/application-steps';
import { describeNbi, mayStopRequests } from '@/areas/provider-tools/documents/clearance-words';
import { GetVerifiedSection } from '@/areas/provider-tools/documents/GetVerifiedSection';
import { supportChatRoute } from '@/areas/support/support-route-params';
import { FileText, Headphones } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { ListRow } from '@/components/ListRow';
import { RetryLine } from '@/components/RetryLine';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { Screen } from '@/components/Screen';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing, statusColors } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useOnReturn } from '@/hooks/useOnReturn';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import { nbiDocumentQuery, trustQuery } from '@/services/provider/provider-proofs.cache';
import type { NbiStatus } from '@/services/provider/provider-self.types';

/** Where a Service Provider's clearances stand, and the way to send new ones. */
export function ProviderDocumentsScreen() {
  const gutter = { paddingHorizontal: usePhoneGutter() };
  const nbi = useSteadyRead(useQuery(nbiDocumentQuery));
  const trust = useQuery(trustQuery);
  const readAgain = () => void Promise.all([nbi.refetch(), trust.refetch()]);
  useOnReturn(readAgain);

  return (
    <Screen fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE} title="Documents">
      <RevealingScrollView keyboardShouldPersistTaps="handled" style={styles.filling}>
        <View style={[styles.page, gutter]}>
          {nbi.data ? (
            <>
              <Rows nbi={nbi.data} />
              {trust.data?.nbi && trust.data.police && trust.data.top ? (
                <GetVerifiedSection
                  mayStopRequests={mayStopRequests(nbi.data, trust.data)}
                  trust={trust.data}
                />
              ) : trust.isPending ? (
                <Loading label="Loading your checks" />
              ) : null}
            </>
          ) : nbi.isError ? (
            <RetryLine
              isBusy={nbi.isFetching}
              label="Retry"
              onRetry={readAgain}
              text="Couldn't load your documents."
              way="link"
            />
          ) : (
            <Loading label="Loading your documents" />
          )}
        </View>
      </RevealingScrollView>
    </Screen>
  );
}

const Loading = ({ label }: { label: string }) => (
  <ActivityIndicator accessibilityLabel={label} color={obColors.action} style={styles.loading} />
);

function Rows({ nbi }: { nbi: NbiStatus }) {
  const { line, word, tone } = describeNbi(nbi);
  return (
    <View>
      <ListRow
        appearance="original-blue"
        icon={FileText}
        right={
          <View style={styles.standing}>
            <View style={[styles.dot, { backgroundColor: statusColors[tone].fg }]} />
            <Text style={styles.word}>{word}</Text>
          </View>
        }
        subtitle={line}
        title="NBI clearance"
      />
      <LinkRow
        icon={Headphones}
        separator={false}
        title="Replace a document"
        to={supportChatRoute({ type: 'account_issue', subject: 'Replace a document' })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  filling: { flex: 1 },
  page: {
    alignSelf: 'center',
    gap: spacing.lg,
    maxWidth: APPLICATION_FORM_MAX_WIDTH,
    paddingVertical: spacing.base,
    width: '100%',
  },
  loading: { marginVertical: spacing.xl },
  standing: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  dot: { borderRadius: obRadius.round, height: 8, width: 8 },
  word: { ...obType.metaStrong, color: obColors.ink },
});
