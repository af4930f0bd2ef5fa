import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { dayChipWidth } from '@/areas/requests/time-slot-picker/day-chip-width';
import { SlotOption } from '@/areas/requests/time-slot-picker/SlotOption';
import {
  DEFAULT_SLOT_LEAD_MINUTES,
  slotDates,
  windowsForDate,
  type TimeSlot,
} from '@/areas/requests/time-slot-picker/slots';
import { useDayStrip } from '@/areas/requests/time-slot-picker/useDayStrip';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useDrawnMinute } from '@/hooks/useNow';
import { useResponsive } from '@/hooks/useResponsive';
import {
  DEFAULT_TIME_WINDOWS,
  manilaDateKey,
  relativeDateLabel,
  shortDateLabel,
  TIME_WINDOW_NAMES,
  timeWindowLabel,
  windowHoursLabel,
  type TimeWindowTable,
} from '@/services/requests/time-windows';

export { dayChipWidth } from '@/areas/requests/time-slot-picker/day-chip-width';
export {
  DEFAULT_SLOT_LEAD_MINUTES,
  isSlotOffered,
  NO_SLOT,
  slotDates,
  windowsForDate,
} from '@/areas/requests/time-slot-picker/slots';
export type { SlotRules, TimeSlot } from '@/areas/requests/time-slot-picker/slots';

const ASAP_ANY_HOUR_LINE = 'Any time, day or night';
const ANOTHER_DAY = 'Please pick another day.';

type TimeSlotPickerProps = {
  value: TimeSlot;
  onChange: (slot: TimeSlot) => void;
  /** How many days after today are offered. */
  daysAhead: number;
  table?: TimeWindowTable;
  leadMinutes?: number;
  asapAnyHour?: boolean;
  disabled?: boolean;
  /** The moment that the rules are applied to, in place of the present. */
  nowMs?: number;
  dateLabel?: string;
  windowLabel?: string;
  chooseDayHint?: string;
  asapNotice?: string | null;
  accessibilityLabel?: string;
  /** Days that are shown but can't be chosen. */
  blockedDates?: readonly string[];
  blockedDayLabel?: string;
  blockedDayHint?: string;
  /** Lets a day chip grow with its words. */
  allowDayChipGrowth?: boolean;
};

/** When a job should happen: as soon as possible, or a day and a window of it. */
export function TimeSlotPicker({
  value,
  onChange,
  daysAhead,
  table = DEFAULT_TIME_WINDOWS,
  leadMinutes = DEFAULT_SLOT_LEAD_MINUTES,
  asapAnyHour = true,
  disabled = false,
  nowMs,
  dateLabel,
  windowLabel,
  chooseDayHint,
  asapNotice,
  accessibilityLabel,
  blockedDates = [],
  blockedDayLabel = 'Not available',
  blockedDayHint,
  allowDayChipGrowth = false,
}: TimeSlotPickerProps) {
  const drawnAt = useDrawnMinute();
  const now = nowMs ?? drawnAt;
  const { isPhone } = useResponsive();
  const { fontScale } = useWindowDimensions();

  const rules = { table, leadMinutes, daysAhead, asapAnyHour };
  const today = manilaDateKey(now);
  const todayWindows = windowsForDate(today, now, rules);
  const isAsapShown = todayWindows.includes('asap');
  const isAsapChosen = value.window === 'asap';
  const isBlocked = (date: string) => blockedDates.includes(date);
  const withBlocked = (label: string, date: string) =>
    isBlocked(date) ? `${label}, ${blockedDayLabel}` : label;

  const days = slotDates(now, rules)
    .filter((date) => date !== today || todayWindows.some((window) => window !== 'asap'))
    .map((date) => ({ date, ...dayWords(date, now) }));
  const chosenDay = isAsapChosen ? null : value.date;
  const strip = useDayStrip({
    chosen: days.findIndex(({ date }) => date === chosenDay),
    count: days.length,
  });
  const chipWidth = isPhone
    ? dayChipWidth(
        strip.width,
        days.flatMap(({ title, detail }) => [title, detail]),
        days.length,
        fontScale,
      )
    : null;
  // Words larger than the estimate was made for must not break in the middle.
  const mayGrow = allowDayChipGrowth || fontScale > 1;
  const chipSize = chipWidth !== null && (mayGrow ? { minWidth: chipWidth } : { width: chipWidth });

  const chooseDay = (date: string) => {
    const keepsWindow =
      value.window !== null &&
      value.window !== 'asap' &&
      windowsForDate(date, now, rules).includes(value.window);
    onChange({ date, window: keepsWindow ? value.window : null });
  };

  const dayChips = days.map(({ date, title, detail, spoken }) => (
    <SlotOption
      key={date}
      accessibilityLabel={withBlocked(spoken, date)}
      detail={detail}
      isBlocked={isBlocked(date)}
      isChosen={date === chosenDay}
      isDisabled={disabled}
      onPress={() => chooseDay(date)}
      style={chipSize}
      title={title}
    />
  ));

  const alert = (text: string) => (
    <Text accessibilityLiveRegion="polite" accessibilityRole="alert" style={styles.alert}>
      {text}
    </Text>
  );

  function windowArea(): ReactNode {
    if (isBlocked(chosenDay ?? (isAsapChosen ? today : ''))) {
      return alert(blockedDayHint ?? `This day is not available. ${ANOTHER_DAY}`);
    }
    if (isAsapChosen) return null;
    if (!chosenDay) return chooseDayHint ? <Text style={styles.hint}>{chooseDayHint}</Text> : null;
    const windows = windowsForDate(chosenDay, now, rules).filter((window) => window !== 'asap');
    if (!days.some(({ date }) => date === chosenDay)) {
      return alert(windows.length > 0 ? ANOTHER_DAY : `No times left. ${ANOTHER_DAY}`);
    }
    return (
      <View style={styles.windows}>
        {windows.map((window) => (
          <SlotOption
            key={window}
            accessibilityLabel={timeWindowLabel(window, table)}
            detail={windowHoursLabel(window, table)}
            isChosen={value.window === window}
            isDisabled={disabled}
            onPress={() => onChange({ date: chosenDay, window })}
            style={styles.window}
            title={TIME_WINDOW_NAMES[window]}
          />
        ))}
      </View>
    );
  }

  return (
    <View
      accessibilityLabel={accessibilityLabel}
      accessibilityRole="radiogroup"
      style={styles.picker}
    >
      {isAsapShown ? (
        <View style={styles.asap}>
          <SlotOption
            accessibilityLabel={withBlocked(TIME_WINDOW_NAMES.asap, today)}
            detail={asapAnyHour ? ASAP_ANY_HOUR_LINE : null}
            isAsap
            isBlocked={isBlocked(today)}
            isChosen={isAsapChosen}
            isDisabled={disabled}
            onPress={() => onChange({ date: today, window: 'asap' })}
            testID="when-asap"
            title={TIME_WINDOW_NAMES.asap}
          />
          {asapNotice ? <Text style={styles.hint}>{asapNotice}</Text> : null}
        </View>
      ) : null}
      {dateLabel ? <Text style={styles.caption}>{dateLabel}</Text> : null}
      {isPhone ? (
        <ScrollView
          contentContainerStyle={styles.days}
          horizontal
          keyboardShouldPersistTaps="handled"
          showsHorizontalScrollIndicator={false}
          testID="when-day-strip"
          {...strip.props}
        >
          {dayChips}
        </ScrollView>
      ) : (
        <View style={[styles.days, styles.grid]} testID="when-day-grid">
          {dayChips}
        </View>
      )}
      {windowLabel ? <Text style={styles.caption}>{windowLabel}</Text> : null}
      {windowArea()}
    </View>
  );
}

/** "Tomorrow" over "6 Jun", "Sat" over "7 Jun". */
function dayWords(date: string, now: number) {
  const short = shortDateLabel(date);
  const relative = relativeDateLabel(date, now);
  const [weekday = '', ...dayAndMonth] = short.split(' ');
  const isNear = relative !== short;
  return {
    title: isNear ? relative : weekday,
    detail: dayAndMonth.join(' '),
    spoken: isNear ? `${relative}, ${short}` : short,
  };
}

const styles = StyleSheet.create({
  picker: { gap: spacing.md },
  asap: { gap: spacing.sm },
  days: { flexDirection: 'row', gap: spacing.sm },
  grid: { flexWrap: 'wrap' },
  windows: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  window: { flexBasis: '45%', flexGrow: 1, minWidth: '45%' },
  caption: { ...obType.label, color: obColors.ink },
  hint: { ...obType.meta, color: obColors.inkBody },
  alert: { ...obType.meta, color: obColors.danger },
});
