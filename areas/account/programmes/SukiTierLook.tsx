import { StyleSheet, Text, View } from 'react-native';

import { isSukiTier, SUKI_TIER_BADGES } from '@/areas/account/suki-tiers';
import type { IconComponent } from '@/components/icons';
import { obType } from '@/components/theme/original-blue';
import { borderRadius, borderWidth, colors, spacing } from '@/components/theme/tokens';

type TierLook = { label: string; icon: IconComponent; fill: string; ink: string; edge: string };

const PLAIN = {
  fill: colors.backgroundSecondary,
  ink: colors.textSecondary,
  edge: colors.border,
};

const LOOKS = {
  new: { ...SUKI_TIER_BADGES.new, ...PLAIN },
  regular: { ...SUKI_TIER_BADGES.regular, ...PLAIN },
  suki: {
    ...SUKI_TIER_BADGES.suki,
    fill: colors.warningLight,
    ink: colors.warning,
    edge: colors.warning,
  },
  super_suki: {
    ...SUKI_TIER_BADGES.super_suki,
    fill: colors.errorLight,
    ink: colors.error,
    edge: colors.error,
  },
} as const satisfies Record<string, TierLook>;

/** A tier that this version doesn't know has its own name and the look of another. */
export function sukiTierLook(tier: string, otherwise: 'new' | 'regular') {
  if (isSukiTier(tier)) return LOOKS[tier];
  return { ...LOOKS[otherwise], label: tier };
}

export function SukiTierBadge({ tier }: { tier: string }) {
  const { icon: Icon, label, fill, ink, edge } = sukiTierLook(tier, 'new');
  if (!label) return null;
  return (
    <View style={[styles.badge, { backgroundColor: fill, borderColor: edge }]}>
      <Icon color={ink} size={14} />
      <Text style={[styles.label, { color: ink }]}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    alignItems: 'center',
    alignSelf: 'flex-start',
    borderRadius: borderRadius.full,
    borderWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: 2,
  },
  label: { ...obType.small, flexShrink: 1 },
});
