import { useQuery, type UseQueryResult } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { BookingFailed, NoBooking } from '@/areas/bookings/BookingFailed';
import { AboutBooking } from '@/areas/bookings/photos/AboutBooking';
import { groupPhotos, hasOlderLinks, type PhotoGroup } from '@/areas/bookings/photos/photo-groups';
import { PhotoGrid } from '@/areas/bookings/photos/PhotoGrid';
import { PhotoTabs } from '@/areas/bookings/photos/PhotoTabs';
import { ErrorState } from '@/components/ErrorState';
import { LoadingBlock } from '@/components/LoadingBlock';
import { NamedBox } from '@/components/NamedBox';
import { RetryLine } from '@/components/RetryLine';
import { Screen } from '@/components/Screen';
import { obColors } from '@/components/theme/original-blue';
import { layout, spacing } from '@/components/theme/tokens';
import { customerBookingRoute, Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import { bookingPhotosQuery, bookingQuery } from '@/services/bookings/booking.cache';
import type { Booking } from '@/services/bookings/booking.types';
import { isGoneError } from '@/services/http/error-message';
import { routeParamValue } from '@/utils/route-params';

const TRY_PHOTOS_AGAIN = 'Try loading the photos again';

/** Every photo of one booking: the Service Provider's and the customer's own. */
export default function BookingPhotosScreen() {
  const bookingId = routeParamValue(useLocalSearchParams().bookingId);
  const booking = useQuery({ ...bookingQuery(bookingId), enabled: bookingId !== '' });
  const isGone = isGoneError(booking.error);
  const content = () => {
    if (!bookingId)
      return (
        <NoBooking message="Open photos from one of your bookings." title="Booking not found" />
      );
    if (isGone) return <NoBooking />;
    return <Photos booking={booking} bookingId={bookingId} />;
  };
  return (
    <Screen
      fallback={bookingId && !isGone ? customerBookingRoute(bookingId) : Routes.TABS.BOOKINGS}
      title="Photos"
    >
      {content()}
    </Screen>
  );
}

type PhotosProps = { bookingId: string; booking: UseQueryResult<Booking> };

function Photos({ bookingId, booking }: PhotosProps) {
  const { isPhone } = useResponsive();
  const gutter = usePhoneGutter();
  const photos = useQuery(bookingPhotosQuery(bookingId));
  const [group, setGroup] = useState<PhotoGroup>('before');
  const groups = groupPhotos(photos.data ?? [], booking.data);
  const readBoth = () => {
    void booking.refetch();
    void photos.refetch();
  };

  const body = () => {
    if (booking.isLoading || photos.isLoading) return <LoadingBlock name="Loading photos" isPage />;
    if (booking.isLoadingError) {
      return <BookingFailed onRetry={readBoth} />;
    }
    if (photos.isLoadingError && !hasOlderLinks(booking.data)) {
      return (
        <ErrorState
          actionAccessibilityLabel={TRY_PHOTOS_AGAIN}
          appearance="original-blue"
          onRetry={() => void photos.refetch()}
          title="Couldn't load photos"
        />
      );
    }
    return (
      <PhotoGrid
        group={group}
        groups={groups}
        notice={
          photos.isError ? (
            <RetryLine
              onRetry={() => void photos.refetch()}
              spoken={TRY_PHOTOS_AGAIN}
              text={
                photos.data
                  ? "Couldn't load the photos again."
                  : "Some photos didn't load. Older photos show below."
              }
              way="link"
            />
          ) : null
        }
        onGroup={setGroup}
        pull={{ onRefresh: readBoth, refreshing: booking.isRefetching || photos.isRefetching }}
      />
    );
  };

  const main = (
    <View style={styles.screen}>
      <View style={{ paddingHorizontal: isPhone ? gutter : 0 }}>
        <PhotoTabs group={group} groups={groups} onGroup={setGroup} />
      </View>
      {body()}
    </View>
  );
  if (isPhone) return main;
  return (
    <NamedBox
      accessibilityLabel="Booking photos"
      style={[styles.wide, { paddingHorizontal: gutter }]}
    >
      <AboutBooking booking={booking.data} photoCount={photos.data?.length} />
      {main}
    </NamedBox>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  wide: {
    alignSelf: 'center',
    flex: 1,
    flexDirection: 'row',
    gap: spacing.xl,
    maxWidth: layout.listMaxWidth,
    paddingTop: spacing.lg,
    width: '100%',
  },
});
