import { barePHPhone } from '@/utils/ph-phone';

/** A whole mobile number, with or without its start. */
export const PH_MOBILE_REGEX = /^(\+63|0)?9\d{9}$/;

/** What the phone field shows for a typed or stored number: a complete one without its "+63", "63" or "0". */
export function phoneFieldText(text: string): string {
  return barePHPhone(text.replace(/\./g, '')).replace(/^(?:\+?630?|0)(?=9\d{9}$)/, '');
}

/** The international form of a mobile number. Lengths aren't checked: test PH_MOBILE_REGEX first. */
export function normalizePhilippineMobile(text: string): string {
  const compact = barePHPhone(text);
  if (compact.startsWith('+63')) return compact;
  const digits = compact.replace(/\D/g, '');
  if (digits.startsWith('09')) return `+63${digits.slice(1)}`;
  if (/^9\d{9}$/.test(digits)) return `+63${digits}`;
  return digits.startsWith('63') ? `+${digits}` : digits;
}
