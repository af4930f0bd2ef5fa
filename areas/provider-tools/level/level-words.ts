/** What the level screen says about commissions and about what a level needs. Commissions are in percent here. */
import { tierLabel } from '@/areas/account/provider-level';
import type {
  LevelRequirements,
  TierLevel,
  TierProgression,
} from '@/services/provider/provider-self.types';
import { ratingText } from '@/utils/rating';

/** 15 is "15", 12.5 is "12.5" and 7.254 is "7.25". */
export const formatCommission = (percent: number): string => String(Number(percent.toFixed(2)));

/** "Verified" is what most people are: there the commission says more than the name. */
export const levelName = (tier: string, commission?: number | null): string =>
  tier === 'verified' && typeof commission === 'number'
    ? `Commission ${formatCommission(commission)}%`
    : tierLabel(tier);

/** What it takes to reach a level, in one line. */
export function levelNeeds(level: TierLevel): string {
  const { minJobs, minRating, requiresZeroDisputes, requiresCertification } = level;
  const needs = [
    minJobs && minJobs > 0 ? `${minJobs} jobs` : '',
    minRating && minRating > 0 ? `${ratingText(minRating)} rating` : '',
    requiresZeroDisputes ? 'no open disputes' : '',
    requiresCertification ? 'TESDA certificate' : '',
  ].filter(Boolean);
  return needs.length > 0 ? needs.join(', ') : 'Starting level';
}

function ratingRequirementWords(current: number | null | undefined, required: number) {
  const own = current && current > 0 ? ratingText(current) : 'No reviews yet';
  return `${own} (needs ${ratingText(required)})`;
}

export type RequirementLine = { label: string; value: string; met: boolean };

/** Whether something is met is the service's word, never a comparison of the numbers. */
export function requirementLines(requirements: LevelRequirements): RequirementLine[] {
  const { jobs, rating, disputes, certification } = requirements;
  const lines: RequirementLine[] = [];
  const add = (label: string, value: string, met?: boolean | null) =>
    lines.push({ label, value, met: met === true });
  if (jobs) {
    const { current, required, met } = jobs;
    const isEnough = current >= required;
    const value = isEnough ? `${current} done, ${required} needed` : `${current} of ${required}`;
    add('Jobs done', value, met);
  }
  if (rating) add('Rating', ratingRequirementWords(rating.current, rating.required), rating.met);
  if (disputes?.required)
    add('Open disputes', disputes.current ? String(disputes.current) : 'None', disputes.met);
  if (certification?.required)
    add('TESDA certificate', certification.met ? 'Approved' : 'Not yet', certification.met);
  return lines;
}

export const isOnFoundingTrack = ({ progressionTrack, currentTier }: TierProgression): boolean =>
  (progressionTrack ?? (currentTier === 'founding' ? 'founding' : 'standard')) === 'founding';

/** The founding level stands outside the ladder, and so in front of it. */
export function levelsInOrder({ allTiers, progressionTiers }: TierProgression): TierLevel[] {
  const isFounding = ({ tier }: TierLevel) => tier === 'founding';
  const known = allTiers ?? [];
  const ladder = progressionTiers ?? known;
  return [...known.filter(isFounding).slice(0, 1), ...ladder.filter((level) => !isFounding(level))];
}
