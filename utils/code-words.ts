/** Words made of the service's codes, for those that the app has no words of its own for. */

export const capitalized = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);

/** "under_review" as "Under review" */
export const codeWords = (code: string): string => capitalized(code.replaceAll('_', ' ').trim());

/** "credit_due" as "Credit Due" */
export const codeTitle = (code: string): string =>
  code.replaceAll('_', ' ').replace(/\b[a-z]/g, (letter) => letter.toUpperCase());
