/** A typed day: how an entry DD/MM/YYYY is masked, checked and turned into an ISO day. */

export type DateEntryState = 'empty' | 'unusable' | 'ok';

export type EntryCheck =
  | { kind: 'empty' | 'partial' | 'unreal'; day: null }
  | { kind: 'early' | 'late' | 'ok'; day: string };

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
const ISO_DAY = /^(\d{4})-(\d{2})-(\d{2})$/;
const MANILA_OFFSET_MS = 8 * 60 * 60 * 1000;

const digitsOf = (text: string) => text.replace(/[^0-9]/g, '');

export function maskDayMonthYear(text: string): string {
  const digits = digitsOf(text).slice(0, 8);
  return [digits.slice(0, 2), digits.slice(2, 4), digits.slice(4)]
    .filter((part) => part !== '')
    .join('/');
}

function isRealDay(text: string): boolean {
  const time = ISO_DAY.test(text) ? Date.parse(`${text}T00:00:00Z`) : NaN;
  return !Number.isNaN(time) && new Date(time).toISOString().startsWith(text);
}

export function isCalendarDate(text: string): boolean {
  return isRealDay(text) && Number(text.slice(0, 4)) >= 1900;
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

const manilaDayOf = (time: number) => new Date(time + MANILA_OFFSET_MS).toISOString().slice(0, 10);

export function manilaCalendarToday(): string {
  return manilaDayOf(Date.now());
}

/** "Jan 15, 2027" for a day or for the Manila day of a moment; empty for a text that is neither. */
export function formatCalendarDay(text: string): string {
  const time = Date.parse(text);
  const day = ISO_DAY.test(text) ? text : Number.isNaN(time) ? '' : manilaDayOf(time);
  if (!isRealDay(day)) return '';
  return `${MONTHS[Number(day.slice(5, 7)) - 1]} ${Number(day.slice(8))}, ${day.slice(0, 4)}`;
}
