/**
 * The time by the service's clock, to tell how long ago something was sent. The phone's own may be a day off, and be put
 * right at any moment.
 */
let phoneIsAhead = 0;

/** As exact as the last answer: ask after a read. Without one the phone's clock has to do. */
export const serviceNow = (): number => Date.now() - phoneIsAhead;

/** `answeredAt` is the "Date" that the service put on its answer. */
export function noteServiceTime(answeredAt: string | null): void {
  const time = Date.parse(answeredAt ?? '');
  if (!Number.isNaN(time)) phoneIsAhead = Date.now() - time;
}
