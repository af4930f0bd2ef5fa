import { useQuery } from '@tanstack/react-query';

import { dayOffDates } from '@/services/provider/days-off';
import { getAvailabilityOverrides } from '@/services/provider/provider-self.service';
import { AVAILABILITY_OVERRIDES_KEY } from '@/services/provider/provider-work.cache';
import { addDaysToDateKey, manilaDateKey } from '@/services/requests/time-windows';
import { MINUTE_MS } from '@/utils/manila-clock';

const DAYS_READ = 31;

/** Said wherever a Service Provider agrees to such a day. */
export const DAY_OFF_CHOSEN = 'You marked this day as a Day off. Choose another day.';

/** The Manila days of the coming month that the signed-in Service Provider has off. */
export function useDaysOff() {
  const today = manilaDateKey();
  const { data = [], isPending } = useQuery({
    queryKey: [...AVAILABILITY_OVERRIDES_KEY, today],
    queryFn: () => getAvailabilityOverrides(today, addDaysToDateKey(today, DAYS_READ)),
    staleTime: MINUTE_MS,
    select: dayOffDates,
  });
  return { dates: data, isPending };
}
