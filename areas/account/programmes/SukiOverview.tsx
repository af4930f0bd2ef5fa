import type { UseQueryResult } from '@tanstack/react-query';
import { StyleSheet, Text, View } from 'react-native';

import { sukiTierLook } from '@/areas/account/programmes/SukiTierLook';
import { Button } from '@/components/Button';
import { Heart } from '@/components/icons';
import { SectionTitle } from '@/components/SectionTitle';
import { obBox, obColors, obRadius, obType } from '@/components/theme/original-blue';
import { colors, spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';
import type { SukiTier } from '@/services/account/suki.service';

/** What Suki is, and its tiers. */
export function SukiOverview({ tiers }: { tiers: UseQueryResult<SukiTier[]> }) {
  const { isPhone } = useResponsive();
  return (
    <View
      style={isPhone ? styles.column : styles.columns}
      testID={isPhone ? undefined : 'customer-suki-wide'}
    >
      <View style={[styles.intro, !isPhone && styles.half]}>
        <Heart color={obColors.action} size={28} />
        <Text style={styles.title}>Suki Loyalty Program</Text>
        <Text style={styles.words}>
          Track repeat Service Provider relationships, booking history, tiers, and points in one
          place.
        </Text>
        <Text style={styles.note}>
          Opening a Service Provider lets you choose a service. Who comes is confirmed later in the
          booking process.
        </Text>
      </View>
      {tiers.data ? <TierList tiers={tiers.data} /> : <TiersFailed tiers={tiers} />}
    </View>
  );
}

function TiersFailed({ tiers }: { tiers: UseQueryResult<SukiTier[]> }) {
  if (!tiers.isError) return null;
  return (
    <View style={styles.failure}>
      <Text accessibilityLiveRegion="polite" accessibilityRole="alert" style={styles.failureWords}>
        Loyalty tier rules could not be loaded. Points and tier benefits may be incomplete.
      </Text>
      <Button
        accessibilityLabel="Retry loyalty tiers"
        appearance="original-blue"
        disabled={tiers.isFetching}
        fullWidth={false}
        onPress={() => void tiers.refetch()}
        size="sm"
        title={tiers.isFetching ? 'Retrying…' : 'Try again'}
        variant="outline"
      />
    </View>
  );
}

function TierList({ tiers }: { tiers: readonly SukiTier[] }) {
  const { isPhone } = useResponsive();
  if (tiers.length === 0) return null;
  return (
    <View style={[styles.tiers, !isPhone && styles.half]}>
      <SectionTitle title="Loyalty tiers" />
      {tiers.map((tier) => (
        <TierRow key={tier.name} tier={tier} />
      ))}
    </View>
  );
}

function TierRow({ tier: { name, minBookings, pointsMultiplier, discount } }: { tier: SukiTier }) {
  const { icon: Icon, label, ink } = sukiTierLook(name, 'regular');
  const facts = [`${minBookings}+ bookings`, `${pointsMultiplier}x points`];
  if (discount > 0) facts.push(`${discount}% off`);
  return (
    <View accessible style={styles.tier}>
      <Icon color={ink} size={20} />
      <View style={styles.tierWords}>
        <Text style={styles.tierName}>{label}</Text>
        <Text style={styles.note}>{facts.join(' • ')}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.base },
  columns: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.lg },
  half: { flex: 1 },
  intro: { ...obBox.soft, gap: spacing.sm },
  title: { ...obType.title, color: obColors.ink },
  words: { ...obType.body, color: obColors.ink },
  note: { ...obType.meta, color: obColors.inkBody },
  failure: {
    backgroundColor: colors.errorLight,
    borderRadius: obRadius.card,
    gap: spacing.sm,
    padding: spacing.base,
  },
  failureWords: { ...obType.meta, color: colors.error },
  tiers: obBox.edged,
  tier: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    paddingVertical: spacing.sm,
  },
  tierWords: { flex: 1 },
  tierName: { ...obType.bodyStrong, color: obColors.ink },
});
