import { StyleSheet, Text, View } from 'react-native';

import { serviceSlotIdFor } from '@/areas/catalogue/photo-slots';
import SlotPhoto from '@/areas/catalogue/SlotPhoto';
import {
  areaWords,
  REQUEST_BOOKED_TAG,
  REQUEST_DETAIL_TAG,
  requestRefWords,
  requestTone,
} from '@/areas/job-state/customer-requests-copy';
import { requestStageLabel } from '@/areas/job-state/request-stage';
import type { Request } from '@/areas/requests/request-status/useRequest';
import { ObStatusTag } from '@/components/ObStatusTag';
import { NARROW_WIDTH, obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';
import { formatBookingRef } from '@/utils/manila-date';

/** Which request this is. */
export function SummaryCard({ request }: { request: Request }) {
  const { bookingId, booking, status } = request;
  const { stage } = request.standing;
  const { width } = useResponsive();
  const area = booking && areaWords(booking.barangay, booking.city);
  const facts = { bookingType: 'quote_based', status: status.status, requestStage: stage };
  const tag =
    stage === 'booked'
      ? REQUEST_BOOKED_TAG
      : requestStageLabel({ ...facts, openQuoteCount: status.openQuoteCount });

  return (
    <View style={styles.card} testID="request-detail-summary">
      <SlotPhoto
        slot={serviceSlotIdFor(request.categorySlug)}
        style={[styles.photo, { width: width < NARROW_WIDTH ? 80 : 96 }]}
      />
      <View style={styles.words}>
        <Text style={styles.reference}>
          {booking?.createdAt
            ? requestRefWords(formatBookingRef(bookingId, booking.createdAt))
            : REQUEST_DETAIL_TAG}
        </Text>
        <Text accessibilityRole="header" style={styles.service}>
          {status.serviceName?.trim() || REQUEST_DETAIL_TAG}
        </Text>
        {area ? <Text style={styles.area}>{area}</Text> : null}
        {tag ? (
          <View style={styles.tag}>
            <ObStatusTag label={tag} onSoft tone={requestTone(facts)} />
          </View>
        ) : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    backgroundColor: obColors.soft,
    borderRadius: obRadius.cardLarge,
    flexDirection: 'row',
    gap: spacing.md,
    padding: spacing.base,
  },
  photo: { alignSelf: 'flex-start', aspectRatio: 1.5, borderRadius: obRadius.photo },
  words: { flex: 1, gap: 2 },
  reference: { ...obType.small, color: obColors.inkBody },
  service: { ...obType.title, color: obColors.ink },
  area: { ...obType.meta, color: obColors.inkBody },
  tag: { marginTop: spacing.xs },
});
