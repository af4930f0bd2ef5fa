/** What the app has for the codes of the service, and words made of those that it has none for. */
import type { NewWord } from '@/utils/record-fields';

/** An entry for each code that the app knows: the compiler names the one that is missing. */
export type CodeTable<Code, Entry> = Readonly<Record<Exclude<Code & string, NewWord>, Entry>>;

/** Nothing for a code that the service has added since, and for what every object inherits. */
export const entryOf = <Entry>(
  table: Readonly<Partial<Record<string, Entry>>>,
  code: string | null | undefined,
): Entry | null => (code != null && Object.hasOwn(table, code) ? (table[code] ?? null) : null);

export const capitalized = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);

/** "under_review" as "Under review" */
export const codeWords = (code: string): string => capitalized(code.replaceAll('_', ' ').trim());

/** "credit_due" as "Credit Due" */
export const codeTitle = (code: string): string =>
  code.replaceAll('_', ' ').replace(/\b[a-z]/g, (letter) => letter.toUpperCase());
