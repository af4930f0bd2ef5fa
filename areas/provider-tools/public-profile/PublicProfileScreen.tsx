import { useQuery, useQueryClient } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';

import { AvatarPicker } from '@/areas/account/AvatarPicker';
import { shownNames } from '@/areas/provider-tools/profile/shown-names';
import { About } from '@/areas/provider-tools/public-profile/About';
import { Hours } from '@/areas/provider-tools/public-profile/Hours';
import { PublicIdentity } from '@/areas/provider-tools/public-profile/PublicIdentity';
import { PublicServices } from '@/areas/provider-tools/public-profile/PublicServices';
import { ErrorState } from '@/components/ErrorState';
import { ReadRecord } from '@/components/ReadRecord';
import { Screen } from '@/components/Screen';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';
import type { ProviderSelf } from '@/services/provider/provider-self.types';
import { myProfileQuery, ownProfileChanged } from '@/services/provider/provider-work.cache';
import { useAuthStore } from '@/services/session/auth.store';

const LOAD_FAILED = "Couldn't load your profile";

/** What customers see of a Service Provider, with the way to change each part of it. */
export function PublicProfileScreen() {
  const read = useQuery(myProfileQuery);
  return (
    <Screen fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE} title="Public profile">
      <ReadRecord
        failure={
          <ErrorState
            actionAccessibilityLabel="Try again"
            appearance="original-blue"
            onRetry={() => void read.refetch()}
            title={LOAD_FAILED}
          />
        }
        loading="Loading your profile"
        notRefreshed={LOAD_FAILED}
        read={read}
        record={read.data}
        style={styles.page}
      >
        {(profile) => <Page profile={profile} />}
      </ReadRecord>
    </Screen>
  );
}

function Page({ profile }: { profile: ProviderSelf }) {
  const queryClient = useQueryClient();
  const { isPhone } = useResponsive();
  const user = useAuthStore((state) => state.user);
  const names = shownNames(user, profile.businessName);
  return (
    <>
      <AvatarPicker
        compact
        name={names.name}
        onChange={() => void ownProfileChanged(queryClient)}
        size={72}
        testID="public-profile-avatar-picker"
        uri={user?.avatarUrl ?? null}
      />
      <PublicIdentity {...names} />
      <View
        style={isPhone ? styles.column : styles.columns}
        testID={`public-profile-workspace-${isPhone ? 'phone' : 'wide'}`}
      >
        <View style={!isPhone && styles.half}>
          <About profile={profile} />
        </View>
        <View style={[styles.column, !isPhone && styles.half]} testID="public-profile-side">
          <Hours schedule={profile.schedule ?? []} />
          <PublicServices services={profile.services ?? []} />
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  page: { maxWidth: 1040, paddingVertical: spacing.lg },
  column: { gap: spacing.lg },
  columns: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.xl },
  half: { flex: 1 },
});
