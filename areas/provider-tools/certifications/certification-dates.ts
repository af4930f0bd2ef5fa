import { formatCalendarDay, isRealCalendarDate, manilaDayKey } from '@/utils/manila-date';

/** The day at the start of a date or a moment; empty without one. */
export const normalizeCertificationDate = (value: string | null | undefined): string =>
  /^\d{4}-\d\d-\d\d/.exec(value ?? '')?.[0] ?? '';

/** "Jan 15, 2027" */
export function formatCertificationDate(value: string | null | undefined): string {
  const day = normalizeCertificationDate(value);
  return isRealCalendarDate(day) ? formatCalendarDay(day) : 'Date unavailable';
}

/** What is wrong with the two days of a certification, as a sentence; null for nothing. Either may be left out. */
export function validateCertificationDates(issued: string, expiry: string): string | null {
  const [from, until] = [issued.trim(), expiry.trim()];
  if (from && !isRealCalendarDate(from)) return 'Enter a real issued date, like 15/01/2026.';
  if (until && !isRealCalendarDate(until)) return 'Enter a real expiry date, like 15/01/2029.';
  if (from > manilaDayKey(Date.now())) return ISSUED_TOO_LATE;
  return from && until && until < from ? EXPIRY_TOO_EARLY : null;
}

export const ISSUED_TOO_LATE = 'Issued date cannot be in the future.';
export const EXPIRY_TOO_EARLY = 'Expiry date must be on or after the issued date.';
