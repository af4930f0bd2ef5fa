import { DAY_OFF_CHOSEN } from '@/areas/leads/useDaysOff';
import { TimeSlotPicker, type TimeSlot } from '@/areas/requests/TimeSlotPicker';
import type { TimeWindowTable } from '@/services/requests/time-windows';

/** The last day on which a quoted job may start, counted from today. */
export const QUOTE_SLOT_MAX_DAYS_AHEAD = 30;

type QuoteSlotPickerProps = {
  value: TimeSlot;
  onChange: (slot: TimeSlot) => void;
  disabled?: boolean;
  /** The moment that the offer is made for, in place of the present. */
  nowMs?: number;
  table?: TimeWindowTable;
  leadMinutes?: number;
  asapAnyHour?: boolean;
  /** Manila days that the Service Provider has off: shown, but not to be chosen. */
  dayOffDates?: readonly string[];
};

/** When a Service Provider can start a job at the earliest. */
export function QuoteSlotPicker({ dayOffDates, ...picker }: QuoteSlotPickerProps) {
  return (
    <TimeSlotPicker
      {...picker}
      daysAhead={QUOTE_SLOT_MAX_DAYS_AHEAD}
      blockedDates={dayOffDates}
      blockedDayLabel="Day off"
      blockedDayHint={DAY_OFF_CHOSEN}
      dateLabel="Earliest date you can start"
      // "As soon as possible" has no windows to choose from.
      windowLabel={picker.value.window === 'asap' ? undefined : 'Time window'}
      chooseDayHint="Choose a date first."
      accessibilityLabel="Earliest date and time window"
      allowDayChipGrowth
    />
  );
}
