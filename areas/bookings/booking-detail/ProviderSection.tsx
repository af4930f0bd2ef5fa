import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Section } from '@/areas/bookings/booking-detail/Section';
import { distanceAwayWords } from '@/areas/catalogue/distance-words';
import { CallButton } from '@/areas/chat/CallButton';
import { providerIdentity } from '@/areas/job-state/customer-booking-copy';
import { useRequestLinks } from '@/areas/requests/useRequestLinks';
import { Avatar } from '@/components/Avatar';
import { ChevronRight } from '@/components/icons';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { Booking } from '@/services/bookings/booking.types';

/** Who does the job. */
export function ProviderSection({ booking }: { booking: Booking }) {
  const { toProfile } = useRequestLinks(booking.id);
  const { displayName, personName, avatarUrl } = providerIdentity(booking);
  const { providerId } = booking;
  if (!displayName) return null;
  const distance = distanceAwayWords(booking.distanceKm);
  return (
    <Section title="Service Provider">
      <Pressable
        accessibilityLabel={`View ${displayName}, Service Provider`}
        accessibilityRole="button"
        onPress={() => {
          if (providerId) toProfile(providerId);
        }}
        style={({ pressed }) => [styles.person, pressed && styles.pressed]}
      >
        <Avatar name={displayName} size={48} uri={avatarUrl} />
        <View style={styles.names}>
          <Text style={styles.name}>{displayName}</Text>
          {personName ? <Text style={styles.line}>{personName}</Text> : null}
          {distance ? (
            <Text style={styles.line} testID="booking-provider-distance">
              {distance}
            </Text>
          ) : null}
        </View>
        <ChevronRight color={obColors.inkMuted} size={20} />
      </Pressable>
      <Text style={styles.line} testID="booking-contract-line">
        {`Your contract for the work is with ${displayName}.`}
      </Text>
      {providerId ? (
        // Each status and time has its own answer to whether the two may call. And an accepted time brings the button to where
        // "Accept" stood.
        <CallButton
          key={`${booking.status} ${booking.scheduledAt}`}
          bookingId={booking.id}
          peerName={displayName}
        />
      ) : null}
    </Section>
  );
}

const styles = StyleSheet.create({
  person: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  pressed: { opacity: 0.7 },
  names: { flex: 1, gap: 2 },
  name: { ...obType.bodyStrong, color: obColors.ink },
  line: { ...obType.meta, color: obColors.inkBody },
});
