import { Pressable, StyleSheet, Text, View } from 'react-native';

import { projectStatus, projectSummary } from '@/areas/plans/projects/project-words';
import { Badge } from '@/components/Badge';
import { ChevronRight } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { Project } from '@/services/projects/projects.types';

export function ProjectCard({ project, onOpen }: { project: Project; onOpen: () => void }) {
  const { label, color } = projectStatus(project);
  return (
    <Pressable
      accessibilityHint={[label, projectSummary(project)].filter(Boolean).join(', ')}
      accessibilityLabel={`Open project ${project.title}`}
      accessibilityRole="button"
      onPress={onOpen}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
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
        <Text numberOfLines={1} style={styles.summary}>
          {projectSummary(project)}
        </Text>
        <ChevronRight color={obColors.inkMuted} size={20} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    flexGrow: 1,
    gap: spacing.sm,
    padding: spacing.base,
  },
  pressed: { opacity: 0.7 },
  line: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  title: { ...obType.bodyStrong, color: obColors.ink, flex: 1 },
  text: { ...obType.meta, color: obColors.inkBody },
  summary: { ...obType.meta, color: obColors.inkBody, flex: 1 },
});
