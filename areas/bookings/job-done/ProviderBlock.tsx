import { StyleSheet, Text, View } from 'react-native';

import { providerIdentity } from '@/areas/job-state/customer-booking-copy';
import { Avatar } from '@/components/Avatar';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { Booking } from '@/services/bookings/booking.types';

/** Who did the work, and what. */
export function ProviderBlock({ booking }: { booking: Booking }) {
  const { displayName, avatarUrl } = providerIdentity(booking);
  if (!displayName) return null;
  const service = booking.serviceName || booking.categoryName;
  return (
    <View style={styles.block}>
      <View
        accessibilityLabel={[displayName, 'Service Provider', service].filter(Boolean).join(', ')}
        accessible
        style={styles.person}
      >
        <Avatar name={displayName} size={56} uri={avatarUrl} />
        <View style={styles.names}>
          <Text style={styles.name}>{displayName}</Text>
          {service ? <Text style={styles.line}>{service}</Text> : null}
        </View>
      </View>
      <Text style={styles.line} testID="complete-contract-line">
        {`Your contract for the work is with ${displayName}.`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  person: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  names: { flex: 1 },
  name: { ...obType.title, color: obColors.ink },
  line: { ...obType.meta, color: obColors.inkBody },
});
