import { useState, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { ProfileRow } from '@/areas/account/profile-menu/ProfileRow';
import { ChevronDown, ChevronRight, ChevronUp } from '@/components/icons';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { AppProfile } from '@/services/account/account-profiles.service';

type ProfileSwitcherProps = {
  active: AppProfile;
  others: AppProfile[];
  /** The person's own. */
  name: string;
  onSwitch: (profile: AppProfile) => void;
};

/** Which profile is in use, and the way to the others. */
export function ProfileSwitcher({ active, others, name, onSwitch }: ProfileSwitcherProps) {
  const [isOpen, setIsOpen] = useState(false);
  const [next] = others;
  const Chevron = isOpen ? ChevronUp : ChevronDown;

  return (
    <UsingAs>
      <View style={[styles.box, isOpen ? styles.open : styles.closed]}>
        <ProfileRow
          isExpanded={isOpen}
          mark={<Chevron color={obColors.action} size={22} />}
          onPress={() => setIsOpen(!isOpen)}
          photoName={name}
          profile={active}
          short
          spoken={`Using Dalvenora as ${active.title}. Change profile`}
          testID="profile-panel-switch"
        />
        {isOpen
          ? others.map((profile) => {
              const { id, kind, title, subtitle } = profile;
              return (
                <ProfileRow
                  key={id}
                  onPress={() => onSwitch(profile)}
                  photoName={subtitle ?? title}
                  profile={profile}
                  spoken={`Use Dalvenora as ${[title, subtitle].filter(Boolean).join(', ')}`}
                  style={styles.other}
                  testID={`profile-panel-switch-${kind}`}
                />
              );
            })
          : null}
      </View>
      {next ? (
        <Pressable
          accessibilityLabel={`Switch to ${next.title}`}
          accessibilityRole="button"
          onPress={() => onSwitch(next)}
          style={({ pressed }) => [styles.toggle, pressed && styles.pressed]}
          testID="profile-panel-switch-toggle"
        >
          <Text style={styles.toggleWords}>Switch to {next.title}</Text>
          <ChevronRight color={obColors.action} size={20} />
        </Pressable>
      ) : null}
    </UsingAs>
  );
}

/** The only profile of somebody, with nothing to choose. */
export function OnlyProfile({ title, subtitle }: { title: string; subtitle?: string }) {
  return (
    <UsingAs>
      <View accessible style={[styles.box, styles.closed, styles.only]}>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} style={styles.subtitle}>
            {subtitle}
          </Text>
        ) : null}
      </View>
    </UsingAs>
  );
}

function UsingAs({ children }: { children: ReactNode }) {
  return (
    <View testID="profile-panel-using-as">
      <Text style={styles.label}>Using Dalvenora as</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  label: { ...obType.meta, color: obColors.inkBody, marginBottom: spacing.xs },
  box: { borderRadius: obRadius.button, borderWidth: borderWidth.thick, overflow: 'hidden' },
  closed: { backgroundColor: obColors.soft, borderColor: obColors.soft },
  open: { borderColor: obColors.action },
  other: { borderTopColor: obColors.line, borderTopWidth: borderWidth.thin },
  only: {
    justifyContent: 'center',
    minHeight: 56,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  title: { ...obType.bodyStrong, color: obColors.ink },
  subtitle: { ...obType.meta, color: obColors.inkBody },
  toggle: {
    alignItems: 'center',
    borderColor: obColors.inputEdge,
    borderRadius: obRadius.button,
    borderWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.sm,
    justifyContent: 'space-between',
    marginTop: spacing.sm,
    minHeight: obSize.target,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  pressed: { opacity: 0.6 },
  toggleWords: { ...obType.button, color: obColors.action, flexShrink: 1 },
});
