import { StyleSheet, Text, View } from 'react-native';

import { answerRows, placeRow } from '@/areas/jobs/job/details-words';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import { AmountRow } from '@/components/AmountRow';
import { jobWhenLine } from '@/areas/jobs/provider-job-copy';
import { JobMediaGallery } from '@/areas/media/JobMediaGallery';
import { Calendar, MapPin, User } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useMinute } from '@/hooks/useNow';
import { useRequestConfig } from '@/hooks/useRequestConfig';
import { timeWindowLabel } from '@/services/requests/time-windows';

type DetailsSectionProps = Pick<JobPage, 'job' | 'destination'> & {
  /** From the Service Provider's own place. */
  distanceKm?: number | null;
};

/** When, where and for whom. */
export function DetailsSection({ job, destination, distanceKm }: DetailsSectionProps) {
  const { requestTimeWindows } = useRequestConfig();
  const when = jobWhenLine(
    job.scheduledAt,
    job.scheduledWindow,
    (window) => timeWindowLabel(window, requestTimeWindows),
    useMinute(),
  );
  const place = placeRow(destination, distanceKm);
  return (
    <View>
      <SectionTitle title="Details" />
      <ListRow appearance="original-blue" icon={Calendar} title={when} />
      <ListRow
        appearance="original-blue"
        icon={MapPin}
        separator={Boolean(job.customerName)}
        subtitle={place.subtitle}
        title={place.title}
      />
      {job.customerName ? (
        <ListRow
          appearance="original-blue"
          icon={User}
          separator={false}
          title={job.customerName}
        />
      ) : null}
    </View>
  );
}

/** What the customer wrote, sent and answered. */
export function RequestSection({ page: { job, questions } }: { page: JobPage }) {
  const rows = answerRows(questions, job.intakeAnswers);
  return (
    <>
      {job.description ? (
        <Text selectable style={styles.description}>
          {job.description}
        </Text>
      ) : null}
      {job.bookingType === 'quote_based' ? (
        <JobMediaGallery bookingId={job.id} title="What the customer sent" />
      ) : null}
      {rows.length > 0 ? (
        <View style={styles.answers}>
          <SectionTitle title="Job details" />
          {rows.map(({ key, label, value }) => (
            <AmountRow key={key} label={label} value={value} />
          ))}
        </View>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  description: { ...obType.body, color: obColors.ink },
  answers: { gap: spacing.xs },
});
