/** The numbers of a code's digits that are read out with a vowel first: eight, eleven, eighteen. */
const VOWEL_FIRST = new Set([8, 11, 18]);

/** "a 6-digit code", "an 8-digit code" */
export function aCodeOf(length: number): string {
  return `${VOWEL_FIRST.has(length) ? 'an' : 'a'} ${length}-digit code`;
}
