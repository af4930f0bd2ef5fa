import { StyleSheet, Text, View } from 'react-native';

import { projectStatus, projectSummary } from '@/areas/plans/projects/project-words';
import { Badge } from '@/components/Badge';
import { ChevronRight } from '@/components/icons';
import { PressCard } from '@/components/PressCard';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { Project } from '@/services/projects/projects.types';

export function ProjectCard({ project, onOpen }: { project: Project; onOpen: () => void }) {
  const { label, color } = projectStatus(project);
  return (
    <PressCard
      hint={[label, projectSummary(project)].filter(Boolean).join(', ')}
      label={`Open project ${project.title}`}
      onPress={onOpen}
    >
      <View style={styles.line}>
        <Text numberOfLines={1} style={styles.title}>
          {project.title}
        </Text>
        {label ? <Badge backgroundColor={`${color}22`} color={color} label={label} /> : null}
      </View>
      {project.description ? (
        <Text numberOfLines={2} style={styles.text}>
          {project.description}
        </Text>
      ) : null}
      <View style={styles.line}>
        {/* Never cut: half an amount reads like another one. */}
        <Text style={styles.summary}>{projectSummary(project)}</Text>
        <ChevronRight color={obColors.inkMuted} size={20} />
      </View>
    </PressCard>
  );
}

const styles = StyleSheet.create({
  line: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  title: { ...obType.bodyStrong, color: obColors.ink, flex: 1 },
  text: { ...obType.meta, color: obColors.inkBody },
  summary: { ...obType.meta, color: obColors.inkBody, flex: 1 },
});
