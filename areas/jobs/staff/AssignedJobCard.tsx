import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { staffJobRoute } from '@/areas/jobs/job-routes';
import {
  openJobWords,
  placeWords,
  scheduledWords,
  statusLabel,
} from '@/areas/jobs/staff/staff-words';
import { statusTag } from '@/areas/jobs/status-tag';
import { Clock, type IconComponent, MapPin } from '@/components/icons';
import { ObStatusTag } from '@/components/ObStatusTag';
import { PressCard } from '@/components/PressCard';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { StaffAssignedJob } from '@/services/staff/staff.types';

/** One given job: what, for whom, when and where. */
export function AssignedJobCard({ job }: { job: StaffAssignedJob }) {
  const router = useRouter();
  const place = placeWords(job);
  return (
    <PressCard
      label={openJobWords(job)}
      onPress={() => router.push(staffJobRoute(job.id))}
      style={styles.card}
    >
      <View style={styles.head}>
        <Text style={styles.service}>{job.serviceName || 'Service'}</Text>
        <ObStatusTag label={statusLabel(job.status)} tone={statusTag(job).tone} />
      </View>
      {job.providerBusinessName ? (
        <Text style={styles.text}>{job.providerBusinessName}</Text>
      ) : null}
      {job.customerName ? <Text style={styles.text}>{job.customerName}</Text> : null}
      <Fact icon={Clock} text={scheduledWords(job.scheduledAt)} />
      {place ? <Fact icon={MapPin} text={place} /> : null}
    </PressCard>
  );
}

const Fact = ({ icon: Icon, text }: { icon: IconComponent; text: string }) => (
  <View style={styles.fact}>
    <Icon color={obColors.inkMuted} size={18} />
    <Text style={[styles.text, styles.filling]}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  card: { gap: spacing.xs },
  head: {
    columnGap: spacing.sm,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: spacing.xs,
  },
  service: { ...obType.bodyStrong, color: obColors.ink, flexShrink: 1 },
  text: { ...obType.meta, color: obColors.inkBody },
  fact: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  filling: { flex: 1 },
});
