import { Hint } from '@/areas/leads/quote-builder/parts';
import { isDayOff, type OfferedSlots } from '@/areas/leads/quote-builder/slots';
import { DAY_OFF_CHOSEN } from '@/areas/leads/useDaysOff';
import { FieldError } from '@/components/FieldError';
import { describeSlot, type TimeWindow } from '@/services/requests/time-windows';

type AgreedTimeProps = {
  label: string;
  date: string | null | undefined;
  window: TimeWindow | null | undefined;
  now: number;
  slots: OfferedSlots;
  /** It can still be changed. */
  isOpen: boolean;
};

/** When the job is to start, and whether the Service Provider has that day off. */
export function AgreedTime({
  label,
  date = null,
  window = null,
  now,
  slots,
  isOpen,
}: AgreedTimeProps) {
  const time = describeSlot(date, window, now, slots.rules.table);
  if (!time) return null;
  const isOnDayOff = isOpen && isDayOff({ date, window }, now, slots);
  return (
    <>
      <Hint text={`${label}: ${time}`} />
      <FieldError appearance="original-blue" text={isOnDayOff ? DAY_OFF_CHOSEN : null} />
    </>
  );
}
