import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { ChatAction } from '@/areas/chat/chat-action';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type ActionTrayProps = { actions: readonly ChatAction[]; accent: string; onClose: () => void };

/** What a Service Provider can send besides a message. */
export function ActionTray({ actions, accent, onClose }: ActionTrayProps) {
  return (
    <View testID="chat-composer-tray">
      {actions.map(({ key, label, icon: Icon, onPress }) => (
        <Pressable
          key={key}
          accessibilityLabel={label}
          accessibilityRole="button"
          onPress={() => {
            onClose();
            onPress();
          }}
          style={({ pressed }) => [styles.row, pressed && styles.pressed]}
          testID={`chat-tray-${key}`}
        >
          <View aria-hidden>
            <Icon color={accent} size={22} />
          </View>
          <Text style={styles.label}>{label}</Text>
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: obSize.button,
    paddingVertical: spacing.sm,
  },
  pressed: { opacity: 0.6 },
  label: { ...obType.bodyStrong, color: obColors.ink, flexShrink: 1 },
});
