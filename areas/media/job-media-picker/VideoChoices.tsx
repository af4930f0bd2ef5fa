import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Camera, ImageIcon, X, type IconComponent } from '@/components/icons';
import { NamedBox } from '@/components/NamedBox';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type VideoChoicesProps = {
  disabled: boolean;
  busy: boolean;
  onRecord: () => void;
  onChoose: () => void;
  onClose: () => void;
};

export function VideoChoices({ disabled, busy, onRecord, onChoose, onClose }: VideoChoicesProps) {
  const off = { disabled, busy };
  return (
    <NamedBox accessibilityLabel="Add a video" style={styles.panel}>
      <Choice
        {...off}
        icon={Camera}
        title="Record a video"
        label="Record a job video with the camera"
        onPress={onRecord}
      />
      <Choice
        {...off}
        icon={ImageIcon}
        title="Choose from phone"
        label="Choose a job video from your phone"
        onPress={onChoose}
      />
      <Choice icon={X} title="Cancel" label="Close the video choices" onPress={onClose} />
    </NamedBox>
  );
}

type ChoiceProps = {
  icon: IconComponent;
  title: string;
  label: string;
  onPress: () => void;
  disabled?: boolean;
  busy?: boolean;
};

function Choice({ icon: Icon, title, label, onPress, disabled = false, busy }: ChoiceProps) {
  return (
    <Pressable
      accessibilityLabel={label}
      accessibilityRole="button"
      aria-busy={busy}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.choice, (pressed || disabled) && styles.faint]}
    >
      <View aria-hidden>
        <Icon color={obColors.action} size={20} />
      </View>
      <Text style={styles.title}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  panel: {
    backgroundColor: obColors.surface,
    borderColor: obColors.line,
    borderRadius: obRadius.field,
    borderWidth: 1,
  },
  choice: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: obSize.button,
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.sm,
  },
  faint: { opacity: 0.5 },
  title: { ...obType.bodyStrong, color: obColors.ink, flexShrink: 1 },
});
