/** Blanks, brackets, every dash that is typeset, and the invisible marks that copied numbers bring along. */
const MARKS =
  /[\s()\-\u00AD\u200B-\u200F\u2010-\u2015\u202A-\u202E\u2060-\u206F\u2212\uFE58\uFE63\uFF0D]/g;

/** A number without what people write between its digits, nor the 0 that some leave behind "+63". */
export const barePHPhone = (text: string): string =>
  text.replace(MARKS, '').replace(/^\+630(?=9)/, '+63');

/** Whether the text is a Philippine mobile number in one of the ways people type it. */
export const validatePHPhone = (text: string): boolean =>
  /^(\+63|0)?9\d{9}$/.test(barePHPhone(text));

/** The form that is stored and sent, "+639171234567", for a number that `validatePHPhone` accepts. */
export function normalizePHPhone(text: string): string {
  const clean = barePHPhone(text);
  if (clean.startsWith('0')) return `+63${clean.slice(1)}`;
  return clean.startsWith('9') ? `+63${clean}` : clean;
}

/** "+63 917 123 4567", also with some digits masked; what isn't a mobile number stays as it is. */
export function formatPHPhone(text: string): string {
  const match = /^(?:\+63|0)?(9..)(...)(....)$/.exec(barePHPhone(text));
  return match ? `+63 ${match[1]} ${match[2]} ${match[3]}` : text;
}
