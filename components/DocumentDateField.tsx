import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Input } from '@/components/Input';
import { obColors, obType, type Appearance } from '@/components/theme/original-blue';
import { colors, spacing, typography } from '@/components/theme/tokens';
import {
  checkInRange,
  formatCalendarDay,
  manilaCalendarToday,
  maskDayMonthYear,
  toDayMonthYear,
  type DateEntryState,
  type EntryCheck,
} from '@/utils/calendar-day-entry';

export type DocumentDateFieldProps = {
  label?: string;
  /** The caller's day, "YYYY-MM-DD". */
  value: string | null;
  onChange: (day: string | null) => void;
  onEntryChange?: (state: DateEntryState) => void;
  required?: boolean;
  /** With `required`: says so while the entry is empty. */
  showMissing?: boolean;
  disabled?: boolean;
  testID?: string;
  /** Earliest day; today in Manila unless given, null for none. */
  notBefore?: string | null;
  notAfter?: string | null;
  tooEarlyMessage?: string;
  tooLateMessage?: string;
  missingMessage?: string;
  readBackPrefix?: string;
  appearance?: Appearance;
};

const NO_DATE = 'Enter a real date, like 15/01/2027.';

const stateOf = ({ kind }: EntryCheck): DateEntryState =>
  kind === 'empty' || kind === 'ok' ? kind : 'unusable';

const usableDay = ({ kind, day }: EntryCheck) => (kind === 'ok' ? day : null);

function useManilaToday(): string {
  'use no memo'; // a day that was kept from the first draw would be wrong after midnight
  return manilaCalendarToday();
}

/** A day that is typed as DD/MM/YYYY; its slashes come by themselves. */
export function DocumentDateField({
  label,
  value,
  onChange,
  onEntryChange,
  required = false,
  showMissing = false,
  disabled = false,
  testID,
  notBefore,
  notAfter = null,
  tooEarlyMessage = 'This clearance has expired. Add your current one.',
  tooLateMessage = 'This date is too far ahead.',
  missingMessage = 'Add the expiry date.',
  readBackPrefix = 'Expires',
  appearance,
}: DocumentDateFieldProps) {
  const today = useManilaToday();
  const earliest = notBefore === undefined ? today : notBefore;

  const [entry, setEntry] = useState(() => toDayMonthYear(value));
  const [isLeft, setIsLeft] = useState(false);
  const [reportedDay, setReportedDay] = useState(value);
  const reportedState = useRef<DateEntryState | null>(null);

  // A day from outside replaces the entry; the caller's echo of what was typed leaves it alone.
  const [lastValue, setLastValue] = useState(value);
  if (value !== lastValue) {
    setLastValue(value);
    if (value !== reportedDay) {
      setReportedDay(value);
      setEntry(toDayMonthYear(value));
    }
  }

  const check = checkInRange(entry, earliest, notAfter);

  const type = (text: string) => {
    const typed = maskDayMonthYear(text);
    const result = checkInRange(typed, earliest, notAfter);
    setEntry(typed);
    setReportedDay(usableDay(result));
    reportedState.current = stateOf(result);
    onChange(usableDay(result));
    onEntryChange?.(stateOf(result));
  };

  const reportNewOutcome = useEffectEvent(() => {
    const day = usableDay(check);
    const state = stateOf(check);
    if (day !== reportedDay) {
      setReportedDay(day);
      onChange(day);
    }
    if (state !== reportedState.current) {
      reportedState.current = state;
      onEntryChange?.(state);
    }
  });
  const bounds = `${earliest} ${notAfter}`;
  const checkedBounds = useRef(bounds);
  useEffect(() => {
    if (checkedBounds.current === bounds) return;
    checkedBounds.current = bounds;
    reportNewOutcome();
  }, [bounds]);

  const messages: Partial<Record<EntryCheck['kind'], string>> = {
    unreal: NO_DATE,
    partial: isLeft ? NO_DATE : undefined,
    early: tooEarlyMessage,
    late: tooLateMessage,
    empty: required && showMissing ? missingMessage : undefined,
  };
  const message = messages[check.kind];

  return (
    <View testID={testID}>
      <Input
        appearance={appearance}
        label={label}
        value={entry}
        onBlur={() => setIsLeft(true)}
        onChangeText={type}
        onFocus={() => setIsLeft(false)}
        placeholder="DD/MM/YYYY"
        keyboardType="number-pad"
        maxLength={10}
        editable={!disabled}
        error={message}
        aria-required={required}
      />
      {check.kind === 'ok' ? (
        <Text
          accessibilityLiveRegion="polite"
          style={[styles.readBack, appearance === 'original-blue' ? styles.blue : styles.standard]}
        >
          {`${readBackPrefix} ${formatCalendarDay(check.day)}`}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  readBack: { marginTop: -spacing.sm, marginBottom: spacing.base },
  standard: { ...typography.footnote, color: colors.textSecondary },
  blue: { ...obType.small, color: obColors.inkBody },
});
