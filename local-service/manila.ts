export const HOUR_MS = 60 * 60_000;
export const DAY_MS = 24 * HOUR_MS;
const OFFSET_MS = 8 * HOUR_MS;

/** The Manila calendar day, "YYYY-MM-DD", some days from now. */
export const manilaDay = (daysFromNow = 0): string =>
  manilaDayOf(new Date(Date.now() + daysFromNow * DAY_MS).toISOString());

/** The Manila calendar day of an ISO time. */
export const manilaDayOf = (time: string): string =>
  new Date(Date.parse(time) + OFFSET_MS).toISOString().slice(0, 10);

/** An hour of a Manila day as an ISO time. */
export const manilaTime = (day: string, hour: number): string =>
  new Date(Date.parse(`${day}T00:00:00Z`) - OFFSET_MS + hour * HOUR_MS).toISOString();

export const manilaHour = (): number => new Date(Date.now() + OFFSET_MS).getUTCHours();
