import { useRouter } from 'expo-router';
import { useEffect } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ObAvatar } from '@/components/ObAvatar';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { ROLE_HOMES } from '@/constants/routes';
import { askScreenInFront, requestShellTab } from '@/hooks/useShellTabNavigation';
import {
  PROFILE_SWITCH_NOTE_MS,
  sideInUse,
  useProfileSwitchStore,
} from '@/services/account/profile-switch.store';

/** Above the tabs. */
const BOTTOM = 68;

/** Says which profile is in use after a switch, with a way back. */
export function ProfileSwitchNote() {
  const insets = useSafeAreaInsets();
  const { note, dismissNote } = useProfileSwitchStore();
  const undo = useUndo();

  useEffect(() => {
    if (!note) return undefined;
    const timer = setTimeout(dismissNote, PROFILE_SWITCH_NOTE_MS);
    return () => clearTimeout(timer);
  }, [note, dismissNote]);

  if (!note) return null;
  return (
    <View style={[styles.place, { bottom: insets.bottom + BOTTOM }]}>
      <View accessibilityLiveRegion="polite" style={styles.bar} testID="profile-switch-note">
        <View aria-hidden>
          <ObAvatar name={note.toTitle} size={32} uri={note.toPhotoUrl} />
        </View>
        <Text numberOfLines={2} style={styles.words}>
          Now using {note.toTitle}
        </Text>
        <Pressable
          accessibilityLabel="Undo, go back to the profile you were using"
          accessibilityRole="button"
          onPress={undo}
          style={({ pressed }) => [styles.undo, pressed && styles.pressed]}
          testID="profile-switch-undo"
        >
          <Text style={styles.undoWords}>Undo</Text>
        </Pressable>
      </View>
    </View>
  );
}

/** Leads back to what was there, or to the home of the profile before. A form that would be lost on the way asks first. */
function useUndo(): () => void {
  const router = useRouter();
  return () => {
    const { note, undo } = useProfileSwitchStore.getState();
    const ask = note?.goBack ? askScreenInFront : requestShellTab;
    ask(() => {
      undo();
      if (note?.goBack?.()) return;
      const home = ROLE_HOMES.get(sideInUse());
      if (home) router.replace(home);
    });
  };
}

const styles = StyleSheet.create({
  place: {
    alignItems: 'center',
    left: spacing.base,
    pointerEvents: 'box-none',
    position: 'absolute',
    right: spacing.base,
  },
  bar: {
    alignItems: 'center',
    backgroundColor: obColors.ink,
    borderRadius: obRadius.card,
    flexDirection: 'row',
    gap: spacing.md,
    maxWidth: 480,
    minHeight: 56,
    paddingLeft: spacing.md,
    paddingRight: spacing.xs,
    paddingVertical: spacing.xs,
    width: '100%',
  },
  words: { ...obType.bodyStrong, color: obColors.headerInk, flex: 1 },
  undo: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: obSize.target,
    minWidth: obSize.target,
    paddingHorizontal: spacing.md,
  },
  pressed: { opacity: 0.7 },
  undoWords: { ...obType.button, color: obColors.headerInk },
});
