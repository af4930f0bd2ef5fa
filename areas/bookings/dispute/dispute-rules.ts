/** When a problem can be reported, and what a report needs. All pure functions. */
import {
  AlertOctagon,
  Ban,
  CircleHelp,
  Coins,
  type IconComponent,
  Lock,
  ThumbsDown,
  Wrench,
} from '@/components/icons';
import { isCancelledStatus } from '@/services/bookings/booking-status';
import type { DisputeType } from '@/services/bookings/booking.types';

type Reason = { value: DisputeType; label: string; description: string; icon: IconComponent };

export const DISPUTE_REASONS: readonly Reason[] = [
  {
    value: 'no_show',
    label: 'No show',
    description: 'The Service Provider did not arrive',
    icon: Ban,
  },
  {
    value: 'incomplete',
    label: 'Incomplete work',
    description: 'Job was left unfinished',
    icon: Wrench,
  },
  {
    value: 'substandard',
    label: 'Poor quality',
    description: 'Work quality is unsatisfactory',
    icon: ThumbsDown,
  },
  {
    value: 'damage',
    label: 'Property damage',
    description: 'My property was damaged',
    icon: AlertOctagon,
  },
  { value: 'theft', label: 'Theft', description: 'Items missing after service', icon: Lock },
  {
    value: 'overcharge',
    label: 'Overcharge',
    description: 'Charged more than agreed',
    icon: Coins,
  },
  { value: 'other', label: 'Other', description: 'Something else happened', icon: CircleHelp },
];

export const MOST_PHOTOS = 10;
export const SHORTEST_DESCRIPTION = 50;
export const LONGEST_DESCRIPTION = 2000;

export const photosHint = (type: DisputeType | null): string | null => {
  if (type === 'damage') return 'Damage: add at least one photo.';
  return type === 'theft' ? 'Theft: photos help, but you can send without one.' : null;
};

type Report = { type: DisputeType | null; description: string; photoCount: number };

/** What still keeps it from being sent. */
export function missingIn({ type, description, photoCount }: Report): string | null {
  if (type === null) return 'Choose what happened first.';
  if (description.length < SHORTEST_DESCRIPTION)
    return `Describe the issue in at least ${SHORTEST_DESCRIPTION} characters.`;
  return type === 'damage' && photoCount === 0 ? 'Add a photo of the damage first.' : null;
}

/** "reported": there is a report already; "closed": it is too late; "notYet": the job isn't done. */
export type Reporting = 'open' | 'reported' | 'closed' | 'cancelled' | 'notYet';

export function reportingOf(status: string, isPastDeadline: boolean): Reporting {
  if (status === 'disputed') return 'reported';
  if (['payout_ready', 'paid_out', 'resolved'].includes(status)) return 'closed';
  if (status === 'completed_by_provider' || status === 'confirmed')
    return isPastDeadline ? 'closed' : 'open';
  return isCancelledStatus(status) ? 'cancelled' : 'notYet';
}
