import { StyleSheet, Text, View } from 'react-native';

import { TierBadge } from '@/areas/account/TierBadge';
import {
  formatCommission,
  isOnFoundingTrack,
  levelName,
  requirementLines,
  type RequirementLine,
} from '@/areas/provider-tools/level/level-words';
import { Check, Minus } from '@/components/icons';
import { StatusPill } from '@/components/StatusPill';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import type { TierProgression } from '@/services/provider/provider-self.types';

type LevelProps = { progression: TierProgression };

/** The level that somebody has now, and the next step. */
export function LevelSummary({ progression }: LevelProps) {
  const { currentTier, currentCommission, foundingPerk } = progression;
  return (
    <View style={styles.summary} testID="level-summary">
      <TierBadge label={levelName(currentTier, currentCommission)} tier={currentTier} />
      {foundingPerk?.isFounding ? (
        <View style={styles.perk} testID="founding-perk-summary">
          <StatusPill label={foundingPerk.badgeLabel || 'Founding Service Provider'} size="sm" />
          <Text style={styles.footnote}>
            {foundingPerk.feeLockActive
              ? 'Founding rate lock active (never below 10%).'
              : 'Founding Service Provider cohort member.'}
          </Text>
        </View>
      ) : null}
      {typeof currentCommission === 'number' ? (
        <Text style={styles.commission}>
          Your commission: {formatCommission(currentCommission)}%
        </Text>
      ) : null}
      <Text style={styles.footnote}>{rateNote(progression)}</Text>
      <NextStep progression={progression} />
    </View>
  );
}

function rateNote({ currentCommissionSource: source }: TierProgression): string {
  const kept = 'Each booking keeps the rate shown when it was booked.';
  if (source === 'provider_contract') return `Your own agreement. ${kept}`;
  return source === 'founding_perk' ? `Founding rate lock applied. ${kept}` : kept;
}

function NextStep({ progression }: LevelProps) {
  const { currentTier, nextTier, requirements, promotionMode } = progression;
  if (isOnFoundingTrack(progression)) {
    return (
      <Text style={styles.text}>
        By invitation from Dalvenora, outside the New to Elite levels.
      </Text>
    );
  }
  if (nextTier && requirements) {
    return (
      <View style={styles.next}>
        <Text accessibilityRole="header" style={styles.heading}>
          Next: {levelName(nextTier.tier, nextTier.commission)}
        </Text>
        {requirementLines(requirements).map((line) => (
          <Requirement key={line.label} {...line} />
        ))}
        <Text style={[styles.footnote, styles.below]}>
          {promotionMode === 'automatic'
            ? 'Your level updates automatically from your completed jobs, rating, and recent record.'
            : 'Dalvenora reviews each level change. It is not automatic.'}
        </Text>
      </View>
    );
  }
  return currentTier === 'elite' ? <Text style={styles.text}>Elite is the top level.</Text> : null;
}

function Requirement({ label, value, met }: RequirementLine) {
  const Mark = met ? Check : Minus;
  return (
    <View
      accessibilityLabel={`${label}: ${value}${met ? ', done' : ''}`}
      accessible
      style={styles.requirement}
    >
      <Mark color={met ? obColors.successInk : obColors.inkMuted} size={20} />
      <Text style={styles.label}>{label}</Text>
      <Text style={styles.value}>{value}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  summary: { gap: spacing.sm },
  perk: { gap: spacing.xs },
  commission: { ...obType.titleLarge, color: obColors.ink },
  footnote: { ...obType.small, color: obColors.inkBody },
  below: { marginTop: spacing.sm },
  text: { ...obType.body, color: obColors.ink },
  next: { marginTop: spacing.sm },
  heading: { ...obType.title, color: obColors.ink },
  requirement: {
    alignItems: 'center',
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.hairline,
    flexDirection: 'row',
    gap: spacing.sm,
    minHeight: MIN_TOUCH_TARGET,
    paddingVertical: spacing.sm,
  },
  label: { ...obType.body, color: obColors.ink, flex: 1 },
  value: {
    ...obType.meta,
    color: obColors.inkBody,
    flexShrink: 1,
    fontVariant: ['tabular-nums'],
    textAlign: 'right',
  },
});
