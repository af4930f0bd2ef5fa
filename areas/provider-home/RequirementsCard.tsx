import { StyleSheet, Text, View } from 'react-native';

import { Camera, FileText, ListChecks, Wrench, type IconComponent } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import type { ReadinessChecklist } from '@/services/provider/provider-self.types';

type Link = { title: string; subtitle: string; icon: IconComponent; route: string; testID: string };

const LINKS: readonly Link[] = [
  {
    title: 'Readiness checklist',
    subtitle: 'See what is missing and what our team is checking',
    icon: ListChecks,
    route: Routes.PROVIDER.READINESS,
    testID: 'pending-link-readiness',
  },
  {
    title: 'Documents and clearances',
    subtitle: 'Upload ID, selfie, NBI or Police clearance',
    icon: FileText,
    route: Routes.PROVIDER.DOCUMENTS,
    testID: 'pending-link-documents',
  },
  {
    title: 'Work photos and portfolio',
    subtitle: 'Add photos or videos of your own work',
    icon: Camera,
    route: Routes.PROVIDER.PORTFOLIO,
    testID: 'pending-link-portfolio',
  },
  {
    title: 'My services',
    subtitle: 'Choose the services you offer',
    icon: Wrench,
    route: Routes.PROVIDER.SERVICES,
    testID: 'pending-link-services',
  },
];

type RequirementsCardProps = {
  /** Of the application: "pending" or "returned". */
  status: string | null | undefined;
  checklist?: ReadinessChecklist;
};

/** What somebody whose application is looked at can do meanwhile. */
export function RequirementsCard({ status, checklist }: RequirementsCardProps) {
  const isReturned = status === 'returned';
  const usualWords = isReturned
    ? 'Update the requested items so our team can finish reviewing your application.'
    : 'Finish your setup steps while our team reviews your application.';
  const counts = checklist && countsLine(checklist);

  return (
    <View style={styles.card} testID="pending-requirements-card">
      <ObStatusTag
        label={isReturned ? 'Action needed' : 'Application in review'}
        onSoft
        testID="pending-status-pill"
        tone={isReturned ? 'oat' : 'soft'}
      />
      <Text accessibilityRole="header" style={styles.title}>
        Requirements checklist
      </Text>
      <Text style={styles.words}>{checklist?.summary || usualWords}</Text>
      {counts ? <Text style={styles.counts}>{counts}</Text> : null}
      <View>
        {LINKS.map(({ route, ...link }, index) => (
          <LinkRow key={link.testID} {...link} separator={index < LINKS.length - 1} to={route} />
        ))}
      </View>
    </View>
  );
}

function countsLine({ done, missing, teamChecking }: ReadinessChecklist): string | null {
  if (!done || !missing || !teamChecking) return null;
  return `${done.length} done, ${missing.length} missing, ${teamChecking.length} being checked`;
}

const styles = StyleSheet.create({
  card: { ...obBox.soft, gap: spacing.sm, paddingBottom: spacing.sm },
  title: { ...obType.title, color: obColors.ink },
  words: { ...obType.body, color: obColors.inkBody },
  counts: { ...obType.metaStrong, color: obColors.ink },
});
