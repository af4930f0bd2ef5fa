import type { AvailabilityOverride } from '@/services/provider/provider-self.types';

/** The Manila days on which a Service Provider doesn't work. Special hours that were added later free such a day again. */
export function dayOffDates(exceptions: readonly AvailabilityOverride[]): string[] {
  const last = new Map(exceptions.map((day) => [day.overrideDate, day.isAvailable]));
  return [...last].flatMap(([date, isAvailable]) => (isAvailable ? [] : [date]));
}
