import { Pressable, StyleSheet, Text, View } from 'react-native';

import {
  type CalendarDay,
  isDayOff,
  spokenDay,
  statusOf,
} from '@/areas/jobs/calendar/calendar-days';
import { daysOf, type Month } from '@/areas/jobs/calendar/month';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { DAY_SHORT, weekdayOf } from '@/utils/day-hours';

const DOTS_MAX = 3;
/** A cell has no room for larger numbers, or for a longer name above them. */
const MAX_FONT_SCALE = { number: 1.4, weekday: 1.15 };

type MonthGridProps = {
  month: Month;
  days: ReadonlyMap<string, CalendarDay> | undefined;
  today: string;
  selected: string | null;
  isTall: boolean;
  onSelect: (dateKey: string) => void;
};

/** The days of one month, each under the name of its weekday. */
export function MonthGrid({ month, days, today, selected, isTall, onSelect }: MonthGridProps) {
  const keys = daysOf(month);
  const blanks = weekdayOf(keys[0] ?? '');
  return (
    <View>
      <View style={styles.line}>
        {DAY_SHORT.map((name) => (
          <Text
            key={name}
            ellipsizeMode="clip"
            maxFontSizeMultiplier={MAX_FONT_SCALE.weekday}
            numberOfLines={1}
            style={styles.weekday}
          >
            {name}
          </Text>
        ))}
      </View>
      <View style={styles.line}>
        {DAY_SHORT.slice(0, blanks).map((name) => (
          <View key={name} style={styles.cell} testID="calendar-blank" />
        ))}
        {keys.map((key) => (
          <DayCell
            key={key}
            dateKey={key}
            day={days?.get(key)}
            isSelected={key === selected}
            isTall={isTall}
            isToday={key === today}
            onPress={() => onSelect(key)}
          />
        ))}
      </View>
    </View>
  );
}

type DayCellProps = {
  dateKey: string;
  day: CalendarDay | undefined;
  isToday: boolean;
  isSelected: boolean;
  isTall: boolean;
  onPress: () => void;
};

function DayCell({ dateKey, day, isToday, isSelected, isTall, onPress }: DayCellProps) {
  const isOff = isDayOff(day);
  const look = (isSelected && looks.selected) || (isOff && looks.off) || (isToday && looks.today);
  return (
    <Pressable
      accessibilityLabel={spokenDay(dateKey, day, isToday)}
      accessibilityRole="button"
      // Browsers know no selected button.
      aria-current={isSelected ? 'true' : undefined}
      aria-selected={isSelected}
      onPress={onPress}
      style={[styles.cell, isTall && styles.tall]}
    >
      <View style={[styles.day, look && { backgroundColor: look.ground }]}>
        <Text
          maxFontSizeMultiplier={MAX_FONT_SCALE.number}
          style={[styles.number, look && styles.strong, look && { color: look.ink }]}
        >
          {Number(dateKey.slice(8))}
        </Text>
        <View style={styles.dots}>
          {day?.jobs.slice(0, DOTS_MAX).map(({ id, status }) => (
            <View
              key={id}
              style={[
                styles.dot,
                { backgroundColor: isSelected ? obColors.headerInk : statusOf(status).color },
              ]}
              testID={`calendar-dot-${dateKey}`}
            />
          ))}
        </View>
        {isOff ? (
          <View
            style={[
              styles.bar,
              { backgroundColor: isSelected ? obColors.headerInk : obColors.oatInk },
            ]}
          />
        ) : null}
      </View>
    </Pressable>
  );
}

const looks = {
  selected: { ground: obColors.action, ink: obColors.headerInk },
  off: { ground: obColors.oat, ink: obColors.oatInk },
  today: { ground: obColors.soft, ink: obColors.action },
} as const;

/** A little less than a seventh: rounding must never push a Saturday into the next line. */
const SEVENTH = '14.28%';

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap' },
  weekday: {
    ...obType.small,
    color: obColors.inkBody,
    paddingVertical: spacing.sm,
    textAlign: 'center',
    width: SEVENTH,
  },
  cell: { height: 48, padding: 1, width: SEVENTH },
  tall: { height: 72 },
  day: {
    alignItems: 'center',
    borderRadius: obRadius.field,
    flex: 1,
    justifyContent: 'center',
    overflow: 'hidden',
  },
  number: { ...obType.body, color: obColors.ink, fontVariant: ['tabular-nums'] },
  strong: { fontFamily: obType.label.fontFamily },
  dots: { bottom: 6, flexDirection: 'row', gap: 3, position: 'absolute' },
  dot: { borderRadius: 3, height: 5, width: 5 },
  bar: { borderRadius: 2, bottom: 1, height: 3, position: 'absolute', width: 20 },
});
