import { Award, Crown, Sparkle, Star } from '@/components/icons';

/** The tiers of the Suki programme. */
export const SUKI_TIER_BADGES = {
  new: { label: 'New', icon: Sparkle },
  regular: { label: 'Regular', icon: Star },
  suki: { label: 'Suki', icon: Award },
  super_suki: { label: 'Super Suki', icon: Crown },
} as const;

export const isSukiTier = (tier: string): tier is keyof typeof SUKI_TIER_BADGES =>
  Object.hasOwn(SUKI_TIER_BADGES, tier);
