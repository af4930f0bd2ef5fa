import { useLocalSearchParams, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { FinishFormPage } from '@/areas/jobs/finish/FinishFormPage';
import { providerJobRoute, staffJobRoute } from '@/areas/jobs/job-routes';
import { JobGoneState } from '@/areas/jobs/JobGoneState';
import { FINISH_JOB_RECOVERY, jobNextStep, jobStatusPill } from '@/areas/jobs/provider-job-copy';
import { useFreshJob } from '@/areas/jobs/useFreshJob';
import { Button } from '@/components/Button';
import { EmptyState } from '@/components/EmptyState';
import { ErrorState } from '@/components/ErrorState';
import { ClipboardList } from '@/components/icons';
import { ScreenHeader } from '@/components/ScreenHeader';
import { SkeletonCard } from '@/components/Skeleton';
import { obColors } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';
import { useIsInFront } from '@/hooks/useIsInFront';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { firstRouteValue } from '@/utils/route-params';

/** Hands the done work over to the customer; a team member needs no signature for it. */
export function JobCompleteScreen({ staffMode = false }: { staffMode?: boolean }) {
  const id = firstRouteValue(useLocalSearchParams().id);
  return staffMode ? <StaffFinish key={id} id={id} /> : <ProviderFinish key={id} id={id} />;
}

/** Leads back to the job's page below the screens of its last steps, unless somebody has gone elsewhere meanwhile. */
function useShowJob(route: string): () => void {
  const router = useRouter();
  const isInFront = useIsInFront();
  return () => {
    if (isInFront()) router.dismissTo(route);
  };
}

function StaffFinish({ id }: { id: string }) {
  const route = staffJobRoute(id);
  const showJob = useShowJob(route);
  return (
    <View style={styles.page}>
      <ScreenHeader fallback={route} title="Finish job" />
      <FinishFormPage jobId={id} onDone={showJob} />
    </View>
  );
}

function ProviderFinish({ id }: { id: string }) {
  const router = useRouter();
  const { state, job, retry } = useFreshJob(id);
  const route = providerJobRoute(id);
  const showJob = useShowJob(route);
  const isWorking = jobNextStep(job?.status)?.kind === 'finish';
  return (
    <View style={styles.page}>
      <ScreenHeader
        fallback={state === 'gone' ? Routes.PROVIDER_TABS.JOBS : route}
        title="Finish job"
      />
      {job && isWorking ? <FinishFormPage job={job} jobId={id} onDone={showJob} /> : null}
      {job && !isWorking ? (
        <EmptyState
          actionLabel={FINISH_JOB_RECOVERY.openJob}
          appearance="original-blue"
          description={FINISH_JOB_RECOVERY.workingStageOnly}
          icon={<ClipboardList color={obColors.inkMuted} size={40} />}
          onAction={() => router.replace(route)}
          title={jobStatusPill(job.status).label}
        />
      ) : null}
      {state === 'loading' ? <Loading /> : null}
      {state === 'gone' ? (
        <JobGoneState>
          <Button
            appearance="original-blue"
            onPress={() => router.replace(Routes.PROVIDER_TABS.JOBS)}
            title="Go to Jobs"
          />
        </JobGoneState>
      ) : null}
      {state === 'failed' ? (
        <ErrorState
          appearance="original-blue"
          message="We couldn't load this job. Try again before adding photos."
          onRetry={retry}
          title="Job unavailable"
        />
      ) : null}
    </View>
  );
}

const Loading = () => (
  <View accessibilityLabel="Loading job" accessible aria-busy style={{ padding: usePhoneGutter() }}>
    <SkeletonCard />
    <SkeletonCard />
  </View>
);

const styles = StyleSheet.create({ page: { backgroundColor: obColors.surface, flex: 1 } });
