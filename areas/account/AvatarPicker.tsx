import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { useAvatarChange } from '@/areas/account/avatar/useAvatarChange';
import { Camera, type IconComponent, Trash2 } from '@/components/icons';
import { ObAvatar } from '@/components/ObAvatar';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useAuthStore } from '@/services/session/auth.store';

type AvatarPickerProps = {
  /** Left out: the photo of the signed-in person. */
  uri?: string | null;
  name: string;
  size?: number;
  /** The buttons stand beside the photo, not below it. */
  compact?: boolean;
  onChange?: (avatarUrl: string | null) => void;
  testID?: string;
};

/** One's own photo, with the ways to change and to remove it. */
export function AvatarPicker({
  uri,
  name,
  size = 80,
  compact = false,
  onChange,
  testID = 'avatar-picker',
}: AvatarPickerProps) {
  const ownPhoto = useAuthStore(({ user }) => user?.avatarUrl);
  const photo = (uri === undefined ? ownPhoto : uri)?.trim() ?? '';
  const { isBusy, choose, askToRemove } = useAvatarChange(onChange);
  const verb = photo ? 'Change' : 'Add';
  return (
    <View style={[styles.block, compact && styles.row]} testID={testID}>
      <View
        accessibilityLabel={`${name}'s profile picture`}
        accessibilityRole="image"
        accessible
        testID={`${testID}-preview`}
      >
        <ObAvatar name={name} size={size} uri={photo} />
        {isBusy ? (
          <View style={styles.busy}>
            <ActivityIndicator color={obColors.headerInk} size="small" />
          </View>
        ) : null}
      </View>
      <View style={[styles.buttons, compact && styles.besidePhoto]}>
        <PhotoButton
          icon={Camera}
          isBusy={isBusy}
          label={`${verb} photo`}
          onPress={choose}
          spoken={`${verb} profile photo`}
          testID={`${testID}-choose`}
        />
        {photo ? (
          <PhotoButton
            icon={Trash2}
            isBusy={isBusy}
            isDestructive
            label="Remove"
            onPress={askToRemove}
            spoken="Remove profile photo"
            testID={`${testID}-remove`}
          />
        ) : null}
      </View>
    </View>
  );
}

type PhotoButtonProps = {
  icon: IconComponent;
  label: string;
  spoken: string;
  isBusy: boolean;
  isDestructive?: boolean;
  onPress: () => void;
  testID: string;
};

function PhotoButton({
  icon: Icon,
  label,
  spoken,
  isBusy,
  isDestructive = false,
  onPress,
  testID,
}: PhotoButtonProps) {
  const color = isDestructive ? obColors.danger : obColors.action;
  return (
    <Pressable
      accessibilityLabel={spoken}
      accessibilityRole="button"
      aria-busy={isBusy}
      aria-disabled={isBusy}
      disabled={isBusy}
      onPress={onPress}
      style={({ pressed }) => [styles.button, (pressed || isBusy) && styles.faded]}
      testID={testID}
    >
      <Icon color={color} size={18} />
      <Text style={[styles.label, { color }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  block: { alignItems: 'center', gap: spacing.sm },
  row: { flexDirection: 'row', gap: spacing.base },
  busy: {
    alignItems: 'center',
    backgroundColor: obColors.scrim,
    borderRadius: obRadius.round,
    inset: 0,
    justifyContent: 'center',
    position: 'absolute',
  },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  besidePhoto: { flex: 1, justifyContent: 'flex-start' },
  button: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.sm,
    minHeight: obSize.target,
    paddingHorizontal: spacing.md,
  },
  faded: { opacity: 0.6 },
  label: { ...obType.label, flexShrink: 1 },
});
