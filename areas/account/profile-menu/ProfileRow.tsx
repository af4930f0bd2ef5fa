import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { ObAvatar } from '@/components/ObAvatar';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { AppProfile } from '@/services/account/account-profiles.service';

const PHOTO_SIZE = 32;

type ProfileRowProps = {
  profile: AppProfile;
  /** Gives the initials where there is no photo. */
  photoName: string;
  /** Only the photo and the kind of profile. */
  short?: boolean;
  /** What a screen reader says; also makes the row a button. */
  spoken?: string;
  onPress?: () => void;
  isSelected?: boolean;
  isExpanded?: boolean;
  /** At the end of the row. */
  mark?: ReactNode;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** One of a person's profiles, wherever they choose between them. */
export function ProfileRow({
  profile,
  photoName,
  short = false,
  spoken,
  onPress,
  isSelected,
  isExpanded,
  mark,
  style,
  testID,
}: ProfileRowProps) {
  const content = (
    <>
      <View aria-hidden style={styles.photo}>
        <ObAvatar name={photoName} size={PHOTO_SIZE} uri={profile.photoUrl} />
      </View>
      <View style={styles.words}>
        <Text numberOfLines={2} style={styles.title}>
          {profile.title}
        </Text>
        {profile.subtitle && !short ? (
          <Text numberOfLines={1} style={styles.subtitle}>
            {profile.subtitle}
          </Text>
        ) : null}
      </View>
      {mark ? <View aria-hidden>{mark}</View> : null}
    </>
  );
  if (!onPress) {
    return (
      <View accessible style={[styles.row, style]} testID={testID}>
        {content}
      </View>
    );
  }
  return (
    <Pressable
      accessibilityLabel={spoken}
      accessibilityRole="button"
      // Browsers know no selected button.
      aria-current={isSelected ? 'true' : undefined}
      aria-expanded={isExpanded}
      aria-selected={isSelected}
      onPress={onPress}
      style={({ pressed }) => [styles.row, style, pressed && styles.pressed]}
      testID={testID}
    >
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: 56,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  pressed: { opacity: 0.6 },
  // The disc of the initials has the tint of a row in use.
  photo: { borderColor: obColors.surface, borderRadius: obRadius.round, borderWidth: 2 },
  words: { flex: 1 },
  title: { ...obType.bodyStrong, color: obColors.ink },
  subtitle: { ...obType.meta, color: obColors.inkBody },
});
