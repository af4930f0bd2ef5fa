import { useQuery } from '@tanstack/react-query';
import { useRef } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { VoiceNoteBubble } from '@/areas/media/VoiceNoteBubble';
import { LazyImage } from '@/components/LazyImage';
import { NamedBox } from '@/components/NamedBox';
import { StoredPhoto } from '@/components/StoredPhoto';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { VideoPlayer } from '@/platform/video';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import { bookingMediaQuery } from '@/services/bookings/booking.cache';
import { isGoneError } from '@/services/http/error-message';
import { mediaUrl } from '@/services/media/job-media.service';
import { formatClock } from '@/utils/duration-format';
import { MINUTE_MS } from '@/utils/manila-clock';

const FRESH_MS = 5 * MINUTE_MS;
const TRY_AGAIN_MS = MINUTE_MS / 2;
const TILE = 96;

type JobMediaGalleryProps = {
  bookingId?: string | null;
  /** Null shows the media without a heading. */
  title?: string | null;
  voiceLabel?: string;
};

/** The photos, videos and voice note that a customer sent with a request. */
export function JobMediaGallery({
  bookingId,
  title = 'Photos, videos and voice note',
  voiceLabel = 'Customer voice note',
}: JobMediaGalleryProps) {
  const { data, isLoading, isError, refetch } = useSteadyRead(
    useQuery({
      ...bookingMediaQuery(bookingId ?? ''),
      // Nothing here can be pressed to try again.
      refetchInterval: ({ state: { error } }) =>
        error !== null && !isGoneError(error) && TRY_AGAIN_MS,
    }),
  );
  const renewedAt = useRef(0);

  // Links work for a time only: a picture that doesn't load asks for new ones, but never again and again.
  const renewLinks = () => {
    if (renewedAt.current > 0 && Date.now() - renewedAt.current < FRESH_MS) return;
    renewedAt.current = Date.now();
    void refetch();
  };

  if (isLoading) {
    return (
      <ActivityIndicator
        accessibilityLabel="Loading job photos and media"
        color={obColors.action}
        size="small"
        style={styles.loading}
      />
    );
  }
  // What is there stays when new links can't be had.
  if (isError && !data) {
    return (
      <Text style={styles.failure}>The photos and media for this request could not be loaded.</Text>
    );
  }
  const items = data?.items ?? [];
  const olderPhotos = [...new Set(data?.legacyPhotos)];
  const photos = items.filter(({ kind }) => kind === 'photo');
  const videos = items.filter(({ kind }) => kind === 'video');
  const voice = items.find(({ kind }) => kind === 'voice');
  const photoCount = photos.length + olderPhotos.length;
  if (photoCount + videos.length === 0 && !voice) return null;

  return (
    <NamedBox accessibilityLabel="Job request media" style={styles.gallery}>
      {title ? (
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
      ) : null}
      {photoCount > 0 ? (
        <View style={styles.photos}>
          {photos.map(({ id, url }, index) => (
            <StoredPhoto
              key={id}
              accessibilityLabel={`Job photo ${index + 1}`}
              accessibilityRole="image"
              accessible
              contentFit="cover"
              onError={renewLinks}
              id={id}
              link={mediaUrl(url)}
              style={styles.photo}
            />
          ))}
          {olderPhotos.map((link, index) => (
            <LazyImage
              key={link}
              accessibilityLabel={`Job photo ${photos.length + index + 1}`}
              containerStyle={styles.photo}
              source={link}
            />
          ))}
        </View>
      ) : null}
      {videos.map(({ url, durationMs }, index) => (
        <VideoPlayer
          key={url}
          accessibilityLabel={`Job video${videos.length > 1 ? ` ${index + 1}` : ''}, ${formatClock(durationMs)}`}
          onError={renewLinks}
          style={styles.video}
          uri={mediaUrl(url) ?? ''}
        />
      ))}
      {voice ? (
        <View style={styles.voice}>
          <VoiceNoteBubble
            durationMs={voice.durationMs}
            expiresAt={voice.expiresAt}
            label={voiceLabel}
            mediaId={voice.id}
            url={voice.url}
          />
        </View>
      ) : null}
    </NamedBox>
  );
}

const styles = StyleSheet.create({
  gallery: { gap: spacing.sm },
  loading: { alignSelf: 'flex-start' },
  failure: { ...obType.small, color: obColors.inkMuted },
  title: { ...obType.bodyStrong, color: obColors.ink },
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  photo: {
    backgroundColor: obColors.card,
    borderRadius: obRadius.photo,
    height: TILE,
    overflow: 'hidden',
    width: TILE,
  },
  video: {
    aspectRatio: 16 / 9,
    backgroundColor: obColors.ink,
    borderRadius: obRadius.photo,
    maxWidth: 420,
    overflow: 'hidden',
    width: '100%',
  },
  voice: {
    alignSelf: 'flex-start',
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    maxWidth: '100%',
    paddingRight: spacing.base,
    paddingVertical: spacing.xs,
  },
});
