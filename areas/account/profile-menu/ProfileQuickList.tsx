import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { contactLine } from '@/areas/account/contact-line';
import { MenuOverlay } from '@/areas/account/profile-menu/MenuOverlay';
import { ProfileRow } from '@/areas/account/profile-menu/ProfileRow';
import { personName } from '@/areas/frames/ProfileCircle';
import { Check, ChevronRight, Settings } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, elevation, spacing } from '@/components/theme/tokens';
import type { AppProfile } from '@/services/account/account-profiles.service';
import type { User } from '@/services/session/signed-in-user';

type ProfileQuickListProps = {
  user: User;
  profiles: AppProfile[];
  active: AppProfile;
  onClose: () => void;
  onSwitch: (profile: AppProfile) => void;
  onOpenPanel: () => void;
};

/** The short way from one profile to another. */
export function ProfileQuickList({
  user,
  profiles,
  active,
  onClose,
  onSwitch,
  onOpenPanel,
}: ProfileQuickListProps) {
  const { top } = useSafeAreaInsets();
  const name = personName(user) || active.title;
  const contact = contactLine(user);

  return (
    <MenuOverlay
      animation="fade"
      closeLabel="Close your profiles"
      label="Your profiles"
      onClose={onClose}
      scrimTestID="profile-quick-scrim"
    >
      <View style={[styles.place, { top: top + 64 }]}>
        <View accessibilityViewIsModal style={styles.card} testID="profile-quick-list">
          <View style={styles.head}>
            <Text numberOfLines={1} style={styles.name}>
              {name}
            </Text>
            {contact ? (
              <Text numberOfLines={1} style={styles.contact}>
                {contact}
              </Text>
            ) : null}
          </View>
          {profiles.map((profile) => {
            const isActive = profile.id === active.id;
            return (
              <ProfileRow
                key={profile.id}
                isSelected={isActive}
                mark={isActive ? <Check color={obColors.action} size={20} /> : null}
                onPress={isActive ? onClose : () => onSwitch(profile)}
                photoName={profile.subtitle ?? (isActive ? name : profile.title)}
                profile={profile}
                spoken={isActive ? `${profile.title}, in use` : `Use Dalvenora as ${profile.title}`}
                style={[styles.profile, isActive && styles.active]}
                testID={`profile-quick-${profile.kind}`}
              />
            );
          })}
          <Pressable
            accessibilityLabel="Profile and settings"
            accessibilityRole="button"
            onPress={onOpenPanel}
            style={({ pressed }) => [styles.more, pressed && styles.pressed]}
            testID="profile-quick-open-panel"
          >
            <Settings color={obColors.inkBody} size={22} />
            <Text style={styles.moreWords}>Profile and settings</Text>
            <ChevronRight color={obColors.inputEdge} size={20} />
          </Pressable>
        </View>
      </View>
    </MenuOverlay>
  );
}

const styles = StyleSheet.create({
  place: {
    alignItems: 'center',
    left: spacing.base,
    pointerEvents: 'box-none',
    position: 'absolute',
    right: spacing.base,
  },
  card: {
    ...elevation.raised,
    backgroundColor: obColors.surface,
    borderRadius: obRadius.cardLarge,
    maxWidth: 420,
    padding: spacing.sm,
    width: '100%',
  },
  head: {
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.thin,
    marginBottom: spacing.sm,
    paddingBottom: spacing.md,
    paddingHorizontal: spacing.md,
    paddingTop: spacing.sm,
  },
  name: { ...obType.title, color: obColors.ink },
  contact: { ...obType.meta, color: obColors.inkBody },
  profile: { borderRadius: obRadius.button },
  active: { backgroundColor: obColors.soft },
  more: {
    alignItems: 'center',
    borderTopColor: obColors.line,
    borderTopWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.md,
    marginTop: spacing.sm,
    minHeight: 56,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  pressed: { opacity: 0.6 },
  moreWords: { ...obType.bodyStrong, color: obColors.ink, flex: 1 },
});
