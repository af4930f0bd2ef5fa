import { formatClock as formatLength } from '@/utils/duration-format';

/** What is left of a wait, "1:05". A second that has begun counts whole, so that "0:00" means over. */
export function formatClock(milliseconds: number): string {
  return formatLength(Math.ceil(milliseconds / 1000) * 1000);
}
