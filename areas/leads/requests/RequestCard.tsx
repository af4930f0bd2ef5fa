import { StyleSheet, Text, View } from 'react-native';

import { budgetLine, hasBudget, requestAreaWords, requestTitle } from '@/areas/leads/lead-words';
import { declineSignal } from '@/areas/leads/quote-words';
import { requestTimingWords } from '@/areas/leads/request-time-words';
import { mediaCountsLabel } from '@/areas/leads/requests/request-card-words';
import { HiddenContactText } from '@/areas/chat/HiddenContactText';
import { LazyImage } from '@/components/LazyImage';
import { NamedBox } from '@/components/NamedBox';
import { ObStatusTag } from '@/components/ObStatusTag';
import { PressCard } from '@/components/PressCard';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { mediaUrl } from '@/services/media/job-media.service';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import type { TimeWindowTable } from '@/services/requests/time-windows';
import { counted } from '@/utils/duration-format';
import { formatAge } from '@/utils/manila-date';

const PHOTO_SIZE = 64;
const MOST_PHOTOS = 3;

type RequestCardProps = {
  request: ProviderJobRequest;
  now: number;
  windows: TimeWindowTable;
  onPress: () => void;
};

/** A customer's open request, to be opened and quoted. */
export function RequestCard({ request, now, windows, onPress }: RequestCardProps) {
  const title = requestTitle(request);
  const decline = declineSignal(request);
  const media = mediaCountsLabel(request.mediaCounts);
  const timing = requestTimingWords(request, now, windows, request.createdAt);
  const budget = budgetLine(request);
  const place = requestAreaWords(request, 'Area shared on the request');

  return (
    <PressCard
      hint={[timing, budget, place].filter(Boolean).join(', ')}
      label={`Open ${title} job request and prepare a quote`}
      onPress={onPress}
      style={styles.card}
      testID={`request-card-${request.id}`}
    >
      <View style={styles.top}>
        <View style={styles.heading}>
          <Text style={styles.title}>{title}</Text>
          {request.viewedAt ? null : <ObStatusTag label="New" tone="soft" />}
        </View>
        <Text style={styles.age}>{formatAge(request.createdAt, now)}</Text>
      </View>
      {request.description ? (
        <HiddenContactText numberOfLines={2} style={styles.text} text={request.description} />
      ) : null}
      {decline ? <Text style={styles.decline}>{decline}</Text> : null}
      <Photos photos={request.jobPhotos ?? []} />
      {media ? <Text style={styles.detail}>{`Includes ${media}`}</Text> : null}
      <View>
        <View style={styles.facts}>
          {timing ? <Text style={styles.text}>{timing}</Text> : null}
          <Text style={hasBudget(request) ? styles.budget : styles.detail}>{budget}</Text>
        </View>
        <Text style={styles.detail}>{place}</Text>
      </View>
      <Text style={styles.action}>Send a quote ›</Text>
    </PressCard>
  );
}

function Photos({ photos }: { photos: readonly string[] }) {
  const others = photos.length - MOST_PHOTOS;
  if (photos.length === 0) return null;
  return (
    <NamedBox accessibilityLabel={counted(photos.length, 'customer photo')} style={styles.photos}>
      {photos.slice(0, MOST_PHOTOS).map((photo, index) => (
        <LazyImage
          key={photo}
          accessibilityLabel={`Customer photo ${index + 1} of ${photos.length}`}
          containerStyle={styles.photo}
          source={mediaUrl(photo)}
        />
      ))}
      {others > 0 ? (
        <View style={[styles.photo, styles.others]}>
          <Text maxFontSizeMultiplier={1.6} style={styles.othersCount}>{`+${others}`}</Text>
        </View>
      ) : null}
    </NamedBox>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  top: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.md },
  heading: {
    alignItems: 'center',
    columnGap: spacing.sm,
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    rowGap: spacing.xs,
  },
  title: { ...obType.title, color: obColors.ink, flexShrink: 1 },
  age: { ...obType.small, color: obColors.inkMuted, lineHeight: obType.title.lineHeight },
  text: { ...obType.meta, color: obColors.ink },
  detail: { ...obType.meta, color: obColors.inkBody },
  decline: {
    ...obType.meta,
    backgroundColor: obColors.oat,
    borderRadius: obRadius.field,
    color: obColors.oatInk,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  photo: { borderRadius: obRadius.field, height: PHOTO_SIZE, width: PHOTO_SIZE },
  others: { alignItems: 'center', backgroundColor: obColors.soft, justifyContent: 'center' },
  othersCount: { ...obType.metaStrong, color: obColors.action },
  facts: { columnGap: spacing.md, flexDirection: 'row', flexWrap: 'wrap' },
  budget: { ...obType.metaStrong, color: obColors.ink },
  action: { ...obType.button, color: obColors.action },
});
