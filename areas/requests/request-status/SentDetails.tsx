import { Pressable, StyleSheet, Text, View } from 'react-native';

import {
  areaWords,
  budgetWords,
  REQUEST_SENT_BUDGET,
  REQUEST_SENT_DESCRIBE,
  REQUEST_SENT_MORE,
  REQUEST_SENT_MORE_SPOKEN,
  REQUEST_SENT_TITLE,
  REQUEST_SENT_WHEN,
  REQUEST_SENT_WHERE,
} from '@/areas/job-state/customer-requests-copy';
import { JobMediaGallery } from '@/areas/media/JobMediaGallery';
import { Section } from '@/areas/requests/request-status/Section';
import type { Request } from '@/areas/requests/request-status/useRequest';
import { useRequestLinks } from '@/areas/requests/useRequestLinks';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { preferredTimeWords } from '@/services/requests/time-windows';
import { addressLine } from '@/utils/address-line';

/** What the customer asked for. */
export function SentDetails({ request }: { request: Request }) {
  const { booking, bookingId, preferredTime, standing } = request;
  const links = useRequestLinks(bookingId);
  return (
    <Section testID="request-detail-sent" title={REQUEST_SENT_TITLE}>
      <Fact label={REQUEST_SENT_DESCRIBE} text={booking?.description?.trim()} />
      <JobMediaGallery bookingId={bookingId} title={null} voiceLabel="Your voice note" />
      <Fact
        label={REQUEST_SENT_WHEN}
        text={preferredTime && !standing.isOpen ? preferredTimeWords(preferredTime) : null}
      />
      <Fact
        label={REQUEST_SENT_BUDGET}
        text={booking && budgetWords(booking.budgetMin, booking.budgetMax, booking.budgetUnknown)}
      />
      <Fact
        label={REQUEST_SENT_WHERE}
        text={addressLine(booking?.address, areaWords(booking?.barangay, null), booking?.city)}
      />
      {standing.hasBooking ? null : (
        <Pressable
          accessibilityLabel={REQUEST_SENT_MORE_SPOKEN}
          accessibilityRole="button"
          onPress={links.toDetails}
          style={({ pressed }) => [styles.more, pressed && styles.pressed]}
          testID="request-detail-sent-more"
        >
          <Text style={styles.moreLabel}>{REQUEST_SENT_MORE}</Text>
        </Pressable>
      )}
    </Section>
  );
}

function Fact({ label, text }: { label: string; text?: string | null }) {
  if (!text) return null;
  return (
    <View style={styles.fact}>
      <Text style={styles.label}>{label}</Text>
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  fact: { gap: 2 },
  label: { ...obType.small, color: obColors.inkBody },
  text: { ...obType.body, color: obColors.ink },
  more: { alignSelf: 'flex-start', justifyContent: 'center', minHeight: obSize.target },
  pressed: { opacity: 0.7 },
  moreLabel: { ...obType.label, color: obColors.action },
});
