import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { providerReason } from '@/areas/job-state/cancellation-reasons';
import { ArrivalError } from '@/areas/jobs/ArrivalError';
import {
  isArrivalConfirmed,
  isArrivalHeld,
  isInDispute,
  jobPageTag,
} from '@/areas/jobs/job/job-rules';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import type { MainActionState } from '@/areas/jobs/job/useMainAction';
import { PartFailed } from '@/areas/jobs/PartFailed';
import {
  JOB_ARRIVAL_CONFIRMED,
  JOB_ARRIVAL_NEEDS_PIN,
  jobWaitingLine,
} from '@/areas/jobs/provider-job-copy';
import { LiveBox } from '@/components/LiveBox';
import { Notice } from '@/components/Notice';
import { ObStatusTag } from '@/components/ObStatusTag';
import { Skeleton } from '@/components/Skeleton';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { isCancelledStatus } from '@/services/bookings/booking-status';

type JobHeadProps = Pick<JobPage, 'job' | 'reference' | 'destination'> & {
  /** In place of the words that the Service Provider reads. */
  statusLabel?: string;
  children?: ReactNode;
};

/** What the job is and where it stands. */
export function JobHead({ job, reference, destination, statusLabel, children }: JobHeadProps) {
  const tag = jobPageTag(job);
  const label = statusLabel ?? tag.label;
  const waiting = jobWaitingLine(job.status);
  return (
    <View style={styles.block}>
      <LiveBox>
        <ObStatusTag accessibilityLabel={`Status: ${label}`} label={label} tone={tag.tone} />
      </LiveBox>
      <Text accessibilityRole="header" style={styles.title}>
        {job.serviceName || job.categoryName || 'Service'}
      </Text>
      <Text selectable style={styles.reference}>
        {reference}
      </Text>
      {waiting ? <Text style={styles.line}>{waiting}</Text> : null}
      {isArrivalHeld(job, destination.pin !== null) ? (
        <Notice text={JOB_ARRIVAL_NEEDS_PIN} />
      ) : null}
      {isArrivalConfirmed(job) ? <Text style={styles.line}>{JOB_ARRIVAL_CONFIRMED}</Text> : null}
      {children}
    </View>
  );
}

/** The same, with what keeps it from going on. */
export function JobStanding({ page, main }: { page: JobPage; main: MainActionState }) {
  const { job, reference, destination, disputes } = page;
  const reason = isCancelledStatus(job.status) ? providerReason(job.cancellationReason) : null;
  return (
    <JobHead destination={destination} job={job} reference={reference}>
      {reason ? <Text style={styles.line}>{`Reason: ${reason}`}</Text> : null}
      {main.arrivalError ? <ArrivalError onRetry={main.press} text={main.arrivalError} /> : null}
      {isInDispute(job.status) && disputes.isLoading ? <Skeleton height={48} width="100%" /> : null}
      {isInDispute(job.status) && disputes.isError ? (
        <PartFailed read={disputes} title="Dispute case didn't load" what="the dispute case" />
      ) : null}
    </JobHead>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  title: { ...obType.titleLarge, color: obColors.ink },
  reference: { ...obType.small, color: obColors.inkMuted },
  line: { ...obType.body, color: obColors.inkBody },
});
