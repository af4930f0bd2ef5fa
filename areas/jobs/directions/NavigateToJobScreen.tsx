import { useLocalSearchParams, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { providerChatRoute } from '@/areas/chat/chat-routes';
import { ArrivalError } from '@/areas/jobs/ArrivalError';
import { Destination } from '@/areas/jobs/directions/Destination';
import { jobHelpRoute, providerJobRoute } from '@/areas/jobs/job-routes';
import { JobColumns } from '@/areas/jobs/JobColumns';
import { isArrivalConfirmed, isArrivalHeld, isAtTheAddress } from '@/areas/jobs/job/job-rules';
import { JobFailed } from '@/areas/jobs/JobFailed';
import {
  FINISH_JOB_RECOVERY,
  JOB_ARRIVAL_CONFIRMED,
  JOB_ARRIVAL_NEEDS_PIN,
  jobStatusPill,
} from '@/areas/jobs/provider-job-copy';
import { statusTag } from '@/areas/jobs/status-tag';
import { useFreshJob } from '@/areas/jobs/useFreshJob';
import { useJobDestination } from '@/areas/jobs/useJobDestination';
import { useJobStep } from '@/areas/jobs/useJobStep';
import { Button } from '@/components/Button';
import { ErrorState } from '@/components/ErrorState';
import { CircleHelp, MessageSquare } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { LoadingBlock } from '@/components/LoadingBlock';
import { Notice } from '@/components/Notice';
import { ScreenHeader } from '@/components/ScreenHeader';
import { Skeleton } from '@/components/Skeleton';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useSafeBack } from '@/hooks/useSafeBack';
import { isCancelledStatus } from '@/services/bookings/booking-status';
import type { Booking } from '@/services/bookings/booking.types';
import { showToast } from '@/services/toast.service';
import { firstRouteValue } from '@/utils/route-params';

const POLL_MS = 30_000;

/** On the way to a job: where it is, and the word that one has arrived. */
export function NavigateToJobScreen() {
  const id = firstRouteValue(useLocalSearchParams().id);
  return <Directions key={id} id={id} />;
}

function Directions({ id }: { id: string }) {
  const { state, job, retry } = useFreshJob(id, { pollMs: POLL_MS });
  return (
    <View style={styles.page}>
      <ScreenHeader fallback={providerJobRoute(id)} title="Directions" />
      {job && isCancelledStatus(job.status) ? <Cancelled job={job} /> : null}
      {job && !isCancelledStatus(job.status) ? <Way job={job} /> : null}
      {state === 'loading' ? (
        <LoadingBlock name="Loading directions" isPage style={styles.loading}>
          <Skeleton height={24} width="60%" />
          <Skeleton height={56} width="100%" />
          <Skeleton height={56} width="100%" />
        </LoadingBlock>
      ) : null}
      {state === 'failed' || state === 'gone' ? <JobFailed onRetry={retry} /> : null}
    </View>
  );
}

/** In place of the way there. */
function Cancelled({ job }: { job: Booking }) {
  const router = useRouter();
  return (
    <ErrorState
      actionAccessibilityLabel={FINISH_JOB_RECOVERY.openJob}
      actionLabel={FINISH_JOB_RECOVERY.openJob}
      appearance="original-blue"
      message={statusTag(job).label}
      notice="closed"
      onRetry={() => router.dismissTo(providerJobRoute(job.id))}
      title="This job was cancelled."
    />
  );
}

function Way({ job }: { job: Booking }) {
  const goBack = useSafeBack(providerJobRoute(job.id));
  const destination = useJobDestination(job);
  const steps = useJobStep(job.id, {
    onTaken: () => {
      showToast('Arrived', 'success');
      goBack();
    },
    // The job's own page says what has changed.
    onStale: goBack,
  });
  const isConfirmed = isArrivalConfirmed(job);
  const isHeld = isArrivalHeld(job, destination.pin !== null);
  const canArrive =
    job.status === 'provider_en_route' && (!destination.addressHidden || isConfirmed);
  const arrive = () =>
    void steps.take('provider_arrived', "Couldn't confirm you're here. Try again.");

  return (
    <JobColumns
      action={
        canArrive ? (
          <>
            {isHeld || isConfirmed ? (
              <Notice text={isHeld ? JOB_ARRIVAL_NEEDS_PIN : JOB_ARRIVAL_CONFIRMED} />
            ) : null}
            <Button
              accessibilityLabel="I've arrived"
              appearance="original-blue"
              disabled={isHeld || steps.isLocating}
              loading={steps.isSending}
              onPress={arrive}
              title={steps.isLocating ? 'Finding your location...' : "I've arrived"}
            />
          </>
        ) : isAtTheAddress(job.status) ? (
          // An arrival that seemed to fail may have been taken after all.
          <>
            <Notice text={jobStatusPill(job.status).label} />
            <Button
              appearance="original-blue"
              onPress={goBack}
              title={FINISH_JOB_RECOVERY.openJob}
            />
          </>
        ) : null
      }
      label="Job directions"
      main={<Destination customerName={job.customerName} destination={destination} />}
      side={
        <>
          {canArrive && steps.arrivalError ? (
            <ArrivalError onRetry={arrive} text={steps.arrivalError} />
          ) : null}
          <View>
            <LinkRow
              icon={MessageSquare}
              title="Message the customer"
              to={providerChatRoute(job.id)}
            />
            <LinkRow
              icon={CircleHelp}
              separator={false}
              title="Get help with this job"
              to={jobHelpRoute(job.id, 'Help getting to a job')}
            />
          </View>
        </>
      }
    />
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: obColors.surface, flex: 1 },
  loading: { gap: spacing.base },
});
