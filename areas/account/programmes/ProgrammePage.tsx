import type { UseQueryResult } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { NotAvailableState } from '@/areas/account/programmes/NotAvailableState';
import type { ProgramSwitches } from '@/areas/account/useProgramSwitches';
import { ErrorState } from '@/components/ErrorState';
import { LoadingBlock } from '@/components/LoadingBlock';
import { ScreenHeader } from '@/components/ScreenHeader';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useSafeBack } from '@/hooks/useSafeBack';

type ProgrammePageProps = {
  title: string;
  backLabel: string;
  shellIdPrefix: string;
  status: ProgramSwitches['status'];
  isOn: boolean;
  /** What the page can't be drawn without. */
  reads: readonly UseQueryResult[];
  /** What it says when one of them has failed. */
  failure: string;
  /** Drawn once everything was read. */
  children: ReactNode;
};

/** The page of a programme that the service can switch off as a whole. */
export function ProgrammePage({ title, backLabel, shellIdPrefix, ...body }: ProgrammePageProps) {
  const goBack = useSafeBack(Routes.TABS.PROFILE);
  const isShown = body.status === 'ready' && body.isOn;
  return (
    <View style={styles.page}>
      <ScreenHeader
        backLabel={backLabel}
        onBack={goBack}
        shellIdPrefix={shellIdPrefix}
        title={isShown ? title : ''}
      />
      <Body {...body} />
    </View>
  );
}

type BodyProps = Pick<ProgrammePageProps, 'status' | 'isOn' | 'reads' | 'failure' | 'children'>;

function Body({ status, isOn, reads, failure, children }: BodyProps) {
  const gutter = { paddingHorizontal: usePhoneGutter() };
  if (status === 'ready' && !isOn) return <NotAvailableState />;
  if (status === 'loading' || reads.some(({ isPending }) => isPending)) {
    return <LoadingBlock cards={3} name="Loading" style={[styles.loading, gutter]} />;
  }
  // What was read before stays when a later read fails.
  if (reads.some(({ data }) => data === undefined)) {
    return (
      <ErrorState
        appearance="original-blue"
        message={failure}
        onRetry={() => reads.forEach((read) => void read.refetch())}
      />
    );
  }
  return children;
}

const styles = StyleSheet.create({
  page: { backgroundColor: obColors.surface, flex: 1 },
  loading: { paddingTop: spacing.base },
});
