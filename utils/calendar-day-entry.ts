/** A typed day: how an entry DD/MM/YYYY is masked, checked and turned into an ISO day. */
import {
  manilaDayKey,
  formatCalendarDay as dayInWords,
  isRealCalendarDate,
} from '@/utils/manila-date';

export type DateEntryState = 'empty' | 'unusable' | 'ok';

export type EntryCheck =
  | { kind: 'empty' | 'partial' | 'unreal'; day: null }
  | { kind: 'early' | 'late' | 'ok'; day: string };

const ISO_DAY = /^(\d{4})-(\d{2})-(\d{2})$/;

const digitsOf = (text: string) => text.replace(/[^0-9]/g, '');

export function maskDayMonthYear(text: string): string {
  const digits = digitsOf(text).slice(0, 8);
  return [digits.slice(0, 2), digits.slice(2, 4), digits.slice(4)]
    .filter((part) => part !== '')
    .join('/');
}

function isCalendarDate(text: string): boolean {
  return isRealCalendarDate(text) && Number(text.slice(0, 4)) >= 1900;
}

/** ISO days are compared as texts: that is their order. */
export function checkInRange(
  entry: string,
  notBefore: string | null,
  notAfter: string | null,
): EntryCheck {
  const digits = digitsOf(entry);
  if (digits === '') return { kind: 'empty', day: null };
  if (digits.length < 8) return { kind: 'partial', day: null };
  const day = `${digits.slice(4, 8)}-${digits.slice(2, 4)}-${digits.slice(0, 2)}`;
  if (!isCalendarDate(day)) return { kind: 'unreal', day: null };
  if (notBefore && day < notBefore) return { kind: 'early', day };
  if (notAfter && day > notAfter) return { kind: 'late', day };
  return { kind: 'ok', day };
}

export function toDayMonthYear(isoDay: string | null): string {
  const [, year, month, day] = ISO_DAY.exec(isoDay ?? '') ?? [];
  return year ? `${day}/${month}/${year}` : '';
}

export const manilaCalendarToday = (): string => manilaDayKey(Date.now());

/** "Jan 15, 2027" for a day or for the Manila day of a moment; empty for a text that is neither. */
export function formatCalendarDay(text: string): string {
  const day = ISO_DAY.test(text) ? text : manilaDayKey(text);
  return isRealCalendarDate(day) ? dayInWords(day) : '';
}
