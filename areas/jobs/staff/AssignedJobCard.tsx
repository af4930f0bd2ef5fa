import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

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
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { StaffAssignedJob } from '@/services/staff/staff.types';

/** One given job: what, for whom, when and where. */
export function AssignedJobCard({ job }: { job: StaffAssignedJob }) {
  const router = useRouter();
  const place = placeWords(job);
  return (
    <Pressable
      accessibilityLabel={openJobWords(job)}
      accessibilityRole="button"
      onPress={() => router.push(staffJobRoute(job.id))}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <View style={styles.head}>
        <Text style={styles.service}>{job.serviceName || 'Service'}</Text>
        <ObStatusTag label={statusLabel(job.status)} tone={statusTag(job.status).tone} />
      </View>
      {job.providerBusinessName ? (
        <Text style={styles.text}>{job.providerBusinessName}</Text>
      ) : null}
      {job.customerName ? <Text style={styles.text}>{job.customerName}</Text> : null}
      <Fact icon={Clock} text={scheduledWords(job.scheduledAt)} />
      {place ? <Fact icon={MapPin} text={place} /> : null}
    </Pressable>
  );
}

const Fact = ({ icon: Icon, text }: { icon: IconComponent; text: string }) => (
  <View style={styles.fact}>
    <Icon color={obColors.inkMuted} size={18} />
    <Text numberOfLines={1} style={[styles.text, styles.filling]}>
      {text}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  card: {
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    flexGrow: 1,
    gap: spacing.xs,
    padding: spacing.base,
  },
  pressed: { opacity: 0.7 },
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
