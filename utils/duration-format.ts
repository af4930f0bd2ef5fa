const wholeSeconds = (milliseconds: number | null | undefined) => {
  const seconds = Math.round((milliseconds ?? 0) / 1000);
  return Number.isFinite(seconds) ? Math.max(0, seconds) : 0;
};

/** "1 photo", "2 photos" */
export const counted = (count: number, unit: string): string =>
  `${count} ${unit}${count === 1 ? '' : 's'}`;

/** "1:05" */
export function formatClock(milliseconds: number | null | undefined): string {
  const seconds = wholeSeconds(milliseconds);
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
}

/** "1 minute 5 seconds", for a screen reader. */
export function spokenDuration(milliseconds: number | null | undefined): string {
  const total = wholeSeconds(milliseconds);
  const [minutes, seconds] = [Math.floor(total / 60), total % 60];
  const parts = [];
  if (minutes > 0) parts.push(counted(minutes, 'minute'));
  if (seconds > 0 || minutes === 0) parts.push(counted(seconds, 'second'));
  return parts.join(' ');
}
