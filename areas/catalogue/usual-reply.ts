const SENTENCES: ReadonlyMap<unknown, string> = new Map([
  ['15_min', 'Usually replies within 15 min'],
  ['1_hour', 'Usually replies within 1 hour'],
  ['few_hours', 'Usually replies within a few hours'],
  ['1_day', 'Usually replies within a day'],
]);

/** How fast a Service Provider answers; null for a code that the app doesn't know. */
export const usualReplyText = (code: unknown): string | null => SENTENCES.get(code) ?? null;
