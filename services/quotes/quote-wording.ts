import { counted } from '@/utils/duration-format';

export const DECLINE_REASON_OPTIONS = [
  { value: 'too_expensive', label: 'Price too high' },
  { value: 'timing', label: 'Timing does not work' },
  { value: 'changed_mind', label: 'Changed my mind' },
  { value: 'other', label: 'Other' },
] as const;

export type DeclineReason = (typeof DECLINE_REASON_OPTIONS)[number]['value'];

/** The same reasons as the Service Provider reads them. */
export const PROVIDER_DECLINE_REASON_LABELS: Record<DeclineReason, string> = {
  too_expensive: 'Price too high',
  timing: 'Timing did not work',
  changed_mind: 'Customer changed their mind',
  other: 'Other reason',
};

export function providerDeclineReasonLabel(reason: string | null | undefined): string {
  const known = DECLINE_REASON_OPTIONS.find(({ value }) => value === reason);
  return PROVIDER_DECLINE_REASON_LABELS[known?.value ?? 'other'];
}

/** How long a quoted job takes: "About 1.5 hours", "About 2 days". */
export function quoteDurationWords(
  minutes: number | null | undefined,
  days: number | null | undefined,
): string | null {
  if (typeof days === 'number' && days > 0) return `About ${counted(days, 'day')}`;
  if (typeof minutes !== 'number' || !(minutes > 0)) return null;
  if (minutes < 60) return `About ${counted(minutes, 'minute')}`;
  const hours = minutes / 60;
  return `About ${Number.isInteger(hours) ? hours : hours.toFixed(1)} ${hours === 1 ? 'hour' : 'hours'}`;
}

/** How fast a Service Provider answered: "Responded in 2 h 5 min". */
export function respondedInLabel(minutes: number | null | undefined): string | null {
  if (typeof minutes !== 'number' || !Number.isFinite(minutes) || minutes < 0) return null;
  if (minutes < 1) return 'Responded in under a minute';
  // Rounded before it is split, or 119.6 minutes would read "1 h 60 min".
  const whole = Math.round(minutes);
  const [hours, rest] = [Math.floor(whole / 60), whole % 60];
  const parts = [];
  if (hours > 0) parts.push(`${hours} h`);
  if (rest > 0) parts.push(`${rest} min`);
  return `Responded in ${parts.join(' ')}`;
}
