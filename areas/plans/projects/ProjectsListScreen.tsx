import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { ProjectCard } from '@/areas/plans/projects/ProjectCard';
import { EmptyState } from '@/components/EmptyState';
import { HeaderTextButton } from '@/components/HeaderTextButton';
import { Building2 } from '@/components/icons';
import { NamedBox } from '@/components/NamedBox';
import { ReadList } from '@/components/ReadList';
import { Screen } from '@/components/Screen';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { buildRoute, Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';
import { projectsQuery } from '@/services/projects/projects.cache';

/** Everything that a customer plans beyond single bookings. */
export function ProjectsListScreen() {
  const router = useRouter();
  const { isPhone } = useResponsive();
  const projects = useQuery(projectsQuery);
  return (
    <Screen
      backLabel="Back from projects"
      fallback={Routes.TABS.PROFILE}
      right={
        <HeaderTextButton
          onPress={() => router.push(Routes.CUSTOMER.PROJECT_NEW)}
          spoken="Create a new project"
          title="+ New"
        />
      }
      title="Projects"
    >
      <ReadList
        columns={isPhone ? 1 : 2}
        empty={
          <EmptyState
            appearance="original-blue"
            description="Start one for a renovation or a build."
            icon={<Building2 color={obColors.inkMuted} size={48} />}
            title="No projects yet"
          />
        }
        failure="Could not load your projects."
        head={<Overview />}
        keyOf={({ id }) => id}
        maxWidth={1120}
        name="Projects"
        read={projects}
        renderItem={(project) => (
          <ProjectCard
            onOpen={() =>
              router.push(buildRoute(Routes.CUSTOMER.PROJECT_DETAIL, { id: project.id }))
            }
            project={project}
          />
        )}
      />
    </Screen>
  );
}

const Overview = () => (
  <NamedBox accessibilityLabel="Project planning overview" style={styles.overview}>
    <Text style={styles.kind}>MULTI-STAGE WORK</Text>
    <Text accessibilityRole="header" style={styles.title}>
      Plan bigger work
    </Text>
    <Text style={styles.text}>
      Keep milestones, choices and documents in one place. A project is not a booking.
    </Text>
  </NamedBox>
);

const styles = StyleSheet.create({
  overview: { ...obBox.soft, gap: spacing.xs },
  kind: { ...obType.tag, color: obColors.action },
  title: { ...obType.title, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
});
