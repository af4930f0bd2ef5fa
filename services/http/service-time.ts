/**
 * The time by the service's clock, to tell how long ago something was sent. The phone's own may be a day off, and be put
 * right at any moment.
 */
let appBeganAt: number | null = null;

/**
 * Never ahead of the service's own, but maybe a second behind, and after the phone has slept more than that: ask after a read.
 * Before the first answer the phone's clock has to do.
 */
export const serviceNow = (): number =>
  appBeganAt === null ? Date.now() : appBeganAt + performance.now();

/**
 * `answeredAt` is the "Date" that the service put on its answer. One that came late, or from the phone's disk, would set the
 * clock back.
 */
export function noteServiceTime(answeredAt: string | null): void {
  const began = Date.parse(answeredAt ?? '') - performance.now();
  if (!Number.isNaN(began)) appBeganAt = Math.max(began, appBeganAt ?? began);
}
