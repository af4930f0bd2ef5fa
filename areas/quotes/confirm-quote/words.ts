import {
  manilaDateKeyOf,
  manilaTimeLabel,
  relativeDateLabel,
} from '@/services/requests/time-windows';

/** "Be available from 9:00 AM, tomorrow." */
export function availableFromLine(startsAt: string | null | undefined, now: number): string | null {
  const date = manilaDateKeyOf(startsAt);
  if (date === null) return null;
  const day = relativeDateLabel(date, now);
  const isNear = day === 'Today' || day === 'Tomorrow';
  return `Be available from ${manilaTimeLabel(startsAt)}, ${isNear ? day.toLowerCase() : day}.`;
}
