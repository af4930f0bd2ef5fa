import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { supportChatRoute } from '@/areas/support/support-route-params';
import { ChevronRight } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, colors, spacing } from '@/components/theme/tokens';
import type { Project } from '@/services/projects/projects.types';

/** Opens the help assistant, which links the conversation to the project. */
export function SupportLink({ project: { id, title } }: { project: Project }) {
  const router = useRouter();
  const open = () =>
    router.push(
      supportChatRoute({ projectId: id, type: 'general_inquiry', subject: `Help with ${title}` }),
    );
  return (
    <Pressable
      accessibilityLabel={`Get support for project ${title}`}
      accessibilityRole="button"
      onPress={open}
      style={({ pressed }) => [styles.link, pressed && styles.pressed]}
    >
      <View style={styles.words}>
        <Text style={styles.title}>Get help with this project</Text>
        <Text style={styles.text}>
          Send the planning record to support without turning it into a booking or payment case.
        </Text>
      </View>
      <ChevronRight color={obColors.inkMuted} size={20} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  link: {
    alignItems: 'center',
    borderColor: colors.outline,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: 64,
    padding: spacing.base,
  },
  pressed: { opacity: 0.7 },
  words: { flex: 1, gap: 2 },
  title: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
});
