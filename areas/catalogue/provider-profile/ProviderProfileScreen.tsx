import { useLocalSearchParams } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Certifications, Hours, SukiStanding } from '@/areas/catalogue/provider-profile/Facts';
import { ProviderIdentity } from '@/areas/catalogue/provider-profile/ProviderIdentity';
import { OfferedServices } from '@/areas/catalogue/provider-profile/OfferedServices';
import { displayNameOf } from '@/areas/catalogue/provider-profile/profile-words';
import { ProfileActions } from '@/areas/catalogue/provider-profile/ProfileActions';
import { Reviews } from '@/areas/catalogue/provider-profile/Reviews';
import { Line, Section } from '@/areas/catalogue/provider-profile/Section';
import {
  type ProviderProfileData,
  ratingOf,
  useProviderProfile,
} from '@/areas/catalogue/provider-profile/useProviderProfile';
import { WorkPhotos } from '@/areas/catalogue/provider-profile/WorkPhotos';
import { useRequestFirstBooking } from '@/areas/catalogue/useRequestFirstBooking';
import { ObHeaderBand } from '@/areas/frames/ObHeaderBand';
import { EmptyState } from '@/components/EmptyState';
import { ErrorState } from '@/components/ErrorState';
import { Search } from '@/components/icons';
import { LoadingBlock } from '@/components/LoadingBlock';
import { Skeleton, SkeletonCard } from '@/components/Skeleton';
import { obColors, obRadius } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import { useSafeBack } from '@/hooks/useSafeBack';
import type { ProviderPublicProfile } from '@/services/catalogue/provider-profile.service';
import { isNotFoundError } from '@/services/http/error-message';
import { firstRouteValue } from '@/utils/route-params';

const CONTENT_MAX = 1180;
const TWO_COLUMNS_FROM = 960;
const SIDE_COLUMN = 340;

/** A Service Provider as customers see them, by themselves or beside a request that they quoted on. */
export default function ProviderProfileScreen() {
  const params = useLocalSearchParams();
  const insets = useSafeAreaInsets();
  const gutter = usePhoneGutter();
  const goBack = useSafeBack(Routes.TABS.HOME);
  const requestFirst = useRequestFirstBooking();
  const id = firstRouteValue(params.id);
  const bookingId = firstRouteValue(params.bookingId);
  const quoteId = firstRouteValue(params.quoteId);
  const data = useProviderProfile({ id, bookingId, quoteId });
  const { data: profile, error, isLoadingError } = data.profile;

  return (
    <View style={styles.screen} testID="provider-profile-screen">
      <ObHeaderBand
        gutter={gutter}
        idPrefix="provider-profile"
        insetTop={insets.top}
        onBack={goBack}
        title={(profile && displayNameOf(profile)) || 'Service Provider'}
      />
      {id !== '' && data.profile.isPending ? (
        <ProfileLoading />
      ) : isLoadingError && !isNotFoundError(error) ? (
        <ErrorState
          actionLabel="Retry"
          appearance="original-blue"
          onRetry={() => void data.profile.refetch()}
          title="Couldn't load this profile"
        />
      ) : !profile ? (
        <EmptyState
          actionLabel="Back"
          appearance="original-blue"
          icon={<Search color={obColors.inkMuted} size={40} />}
          onAction={goBack}
          title="Service Provider not found"
        />
      ) : (
        <>
          <ProfilePage data={data} profile={profile} requestFirst={requestFirst} />
          <ProfileActions
            bookingId={bookingId}
            context={data.context}
            quoteId={quoteId}
            requestFirst={requestFirst}
            services={profile.services}
            userId={profile.userId}
          />
        </>
      )}
    </View>
  );
}

function ProfileLoading() {
  return (
    <LoadingBlock
      name="Loading this profile"
      isPage
      style={styles.loading}
      testID="provider-profile-loading"
    >
      <Skeleton width={72} height={72} borderRadius={obRadius.round} />
      <Skeleton width="60%" height={22} borderRadius={obRadius.tag} />
      <Skeleton width="40%" height={16} borderRadius={obRadius.tag} />
      <SkeletonCard />
      <SkeletonCard />
    </LoadingBlock>
  );
}

type ProfilePageProps = {
  data: ProviderProfileData;
  profile: ProviderPublicProfile;
  requestFirst: boolean;
};

function ProfilePage({ data, profile, requestFirst }: ProfilePageProps) {
  const { reviews, suki, context } = data;
  const gutter = usePhoneGutter();
  const { state: rating, reviewCount } = ratingOf(profile, reviews.data);
  return (
    <ScrollView
      contentContainerStyle={[styles.page, { paddingHorizontal: gutter }]}
      refreshControl={
        <RefreshControl
          colors={[obColors.action]}
          onRefresh={data.refresh}
          refreshing={data.isRefreshing}
        />
      }
      showsVerticalScrollIndicator={false}
    >
      <Workspace
        side={
          <>
            <ProviderIdentity
              distanceKm={context?.distanceKm ?? null}
              profile={profile}
              rating={rating}
              showsSuki={suki.isOn}
            />
            <SukiStanding suki={suki} />
            <Hours schedule={profile.schedule} />
          </>
        }
        main={
          <>
            {profile.bio ? (
              <Section title="About">
                <Line>{profile.bio}</Line>
              </Section>
            ) : null}
            <OfferedServices requestFirst={requestFirst} services={profile.services} />
            <WorkPhotos photos={profile.portfolio} />
            <Certifications certifications={profile.certifications} />
            <Reviews
              count={reviewCount}
              providerName={displayNameOf(profile)}
              rating={rating}
              read={reviews}
            />
          </>
        }
      />
    </ScrollView>
  );
}

/** One column, or two where there is room for them. */
function Workspace({ side, main }: { side: ReactNode; main: ReactNode }) {
  const { width, isPhone } = useResponsive();
  const [measured, setMeasured] = useState<number | null>(null);
  const hasTwoColumns = !isPhone && (measured ?? width - 2 * spacing.lg) >= TWO_COLUMNS_FROM;
  return (
    <View
      onLayout={({ nativeEvent }) => setMeasured(nativeEvent.layout.width)}
      style={[styles.workspace, hasTwoColumns && styles.columns]}
    >
      <View style={[styles.column, hasTwoColumns && styles.sideColumn]}>{side}</View>
      <View style={[styles.column, hasTwoColumns && styles.mainColumn]}>{main}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  loading: { gap: spacing.md },
  page: { paddingBottom: spacing.xl, paddingTop: spacing.base },
  workspace: { alignSelf: 'center', gap: spacing.lg, maxWidth: CONTENT_MAX, width: '100%' },
  columns: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.xl },
  column: { gap: spacing.lg },
  sideColumn: { width: SIDE_COLUMN },
  mainColumn: { flex: 1 },
});
