import { useRouter } from 'expo-router';
import { StyleSheet } from 'react-native';

import { PanelGroup } from '@/areas/account/profile-menu/PanelGroup';
import { OnlyProfile } from '@/areas/account/profile-menu/ProfileSwitcher';
import { levelLabel } from '@/areas/account/provider-level';
import { TierBadge } from '@/areas/account/TierBadge';
import { useProviderAccountMenu } from '@/areas/account/useProviderAccountMenu';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';

type ProviderMenuProps = {
  /** Nothing else on the panel says which profile is in use. */
  showUsingAs: boolean;
  activeTitle: string;
  onClose: () => void;
};

export function ProviderMenu({ showUsingAs, activeTitle, onClose }: ProviderMenuProps) {
  const router = useRouter();
  const { groups, profileQuery } = useProviderAccountMenu();
  const profile = profileQuery.data;

  return (
    <>
      {showUsingAs ? (
        <OnlyProfile subtitle={profile?.businessName?.trim()} title={activeTitle} />
      ) : null}
      {profile ? (
        <TierBadge
          label={levelLabel(profile)}
          onPress={() => {
            onClose();
            router.push(Routes.PROVIDER.TIER_PROGRESSION);
          }}
          style={styles.level}
          testID="profile-panel-level"
          tier={profile.tier}
        />
      ) : null}
      {groups.map((group) => (
        <PanelGroup key={group.title} group={group} onClose={onClose} />
      ))}
    </>
  );
}

const styles = StyleSheet.create({ level: { marginTop: spacing.sm } });
