import { useQuery } from '@tanstack/react-query';

import { getAvailabilityOverrides } from '@/services/provider/provider-self.service';
import type { AvailabilityOverride } from '@/services/provider/provider-self.types';
import { AVAILABILITY_OVERRIDES_KEY } from '@/services/provider/provider-work.cache';
import { addDaysToDateKey, manilaDateKey } from '@/services/requests/time-windows';
import { MINUTE_MS } from '@/utils/manila-clock';

const DAYS_READ = 31;

/** Said wherever a Service Provider agrees to such a day. */
export const DAY_OFF_CHOSEN = 'You marked this day as a Day off. Choose another day.';

/** Of two entries for one day the later holds: special hours can take the place of a day off. */
function datesOff(days: readonly AvailabilityOverride[]): string[] {
  const isOff = new Map(days.map(({ overrideDate, isAvailable }) => [overrideDate, !isAvailable]));
  return [...isOff.keys()].filter((date) => isOff.get(date));
}

/** The Manila days of the coming month that the signed-in Service Provider has off. */
export function useDaysOff() {
  const today = manilaDateKey();
  const { data = [], isPending } = useQuery({
    queryKey: [...AVAILABILITY_OVERRIDES_KEY, today],
    queryFn: () => getAvailabilityOverrides(today, addDaysToDateKey(today, DAYS_READ)),
    staleTime: MINUTE_MS,
    select: datesOff,
  });
  return { dates: data, isPending };
}
