import { StyleSheet, Text, View } from 'react-native';

import { Card } from '@/components/Card';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { colors, spacing } from '@/components/theme/tokens';
import type { ProjectMilestone } from '@/services/projects/projects.types';

export function Progress({ milestones }: { milestones: readonly ProjectMilestone[] }) {
  const total = milestones.length;
  const completed = milestones.filter(({ status }) => status === 'completed').length;
  const percent = total === 0 ? 0 : Math.round((completed / total) * 100);
  return (
    <Card appearance="original-blue" style={styles.card}>
      <View style={styles.head}>
        <Text accessibilityRole="header" style={styles.title}>
          Progress
        </Text>
        <Text style={styles.count}>{`${completed}/${total} done`}</Text>
      </View>
      <View aria-hidden style={styles.bar}>
        <View style={[styles.done, { width: `${percent}%` }]} testID="project-progress" />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm },
  head: { flexDirection: 'row', gap: spacing.md, justifyContent: 'space-between' },
  title: { ...obType.title, color: obColors.ink },
  count: { ...obType.metaStrong, color: obColors.inkBody },
  bar: {
    backgroundColor: obColors.line,
    borderRadius: obRadius.round,
    height: 8,
    overflow: 'hidden',
  },
  done: { backgroundColor: colors.success, height: '100%' },
});
