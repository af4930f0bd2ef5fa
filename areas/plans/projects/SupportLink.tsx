import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { supportChatRoute } from '@/areas/support/support-route-params';
import { ChevronRight } from '@/components/icons';
import { PressCard } from '@/components/PressCard';
import { obColors, obType } from '@/components/theme/original-blue';
import { colors, spacing } from '@/components/theme/tokens';
import type { Project } from '@/services/projects/projects.types';

/** Opens the help assistant, which links the conversation to the project. */
export function SupportLink({ project: { id, title } }: { project: Project }) {
  const router = useRouter();
  const open = () =>
    router.push(
      supportChatRoute({ projectId: id, type: 'general_inquiry', subject: `Help with ${title}` }),
    );
  return (
    <PressCard label={`Get support for project ${title}`} onPress={open} style={styles.link}>
      <View style={styles.words}>
        <Text style={styles.title}>Get help with this project</Text>
        <Text style={styles.text}>
          Send the planning record to support without turning it into a booking or payment case.
        </Text>
      </View>
      <ChevronRight color={obColors.inkMuted} size={20} />
    </PressCard>
  );
}

const styles = StyleSheet.create({
  link: {
    alignItems: 'center',
    borderColor: colors.outline,
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: 64,
  },
  words: { flex: 1, gap: 2 },
  title: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
});
