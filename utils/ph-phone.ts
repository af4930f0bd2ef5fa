const withoutPunctuation = (text: string) => text.replace(/[\s()-]/g, '');

/** Whether the text is a Philippine mobile number in one of the ways people type it. */
export const validatePHPhone = (text: string): boolean =>
  /^(\+63|0)?9\d{9}$/.test(withoutPunctuation(text));

/** The form that is stored and sent, "+639171234567", for a number that `validatePHPhone` accepts. */
export function normalizePHPhone(text: string): string {
  const clean = withoutPunctuation(text);
  if (clean.startsWith('0')) return `+63${clean.slice(1)}`;
  return clean.startsWith('9') ? `+63${clean}` : clean;
}

/** "+63 917 123 4567", also with some digits masked; what isn't a mobile number stays as it is. */
export function formatPHPhone(text: string): string {
  const match = /^(?:\+63|0)?(9..)(...)(....)$/.exec(withoutPunctuation(text));
  return match ? `+63 ${match[1]} ${match[2]} ${match[3]}` : text;
}
