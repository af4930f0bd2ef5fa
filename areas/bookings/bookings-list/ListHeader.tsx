import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import type { BookingList, BookingView } from '@/areas/bookings/bookings-list/useBookingList';
import {
  REQUESTS_LINE,
  REQUESTS_SORT,
  REQUESTS_SORT_SPOKEN,
  REQUESTS_START_NEW,
  REQUESTS_TITLE,
  REQUESTS_VIEW_LABEL,
  requestTone,
} from '@/areas/job-state/customer-requests-copy';
import { Button } from '@/components/Button';
import { Chip } from '@/components/Chip';
import { Check, ListFilter } from '@/components/icons';
import { ObPillRow } from '@/components/ObPillRow';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { HOME_GET_QUOTES_NOTE } from '@/constants/home-copy';
import { Routes } from '@/constants/routes';
import type { ChoiceOption } from '@/utils/tab-labels';

const VIEWS: readonly ChoiceOption<BookingView>[] = [
  { value: 'all', label: 'All' },
  { value: 'active', label: 'Active' },
  { value: 'completed', label: 'Completed' },
  { value: 'cancelled', label: 'Cancelled' },
];

type ListHeaderProps = { list: BookingList; gutter: number; onSort: () => void };

export function ListHeader({ list, gutter, onSort }: ListHeaderProps) {
  const { view, filterCount } = list;
  return (
    <View style={styles.header}>
      <View style={[styles.words, { paddingHorizontal: gutter }]}>
        <Text accessibilityRole="header" style={styles.title}>
          {REQUESTS_TITLE}
        </Text>
        <Text style={styles.line}>{REQUESTS_LINE}</Text>
      </View>
      <ObPillRow
        accessibilityLabel={REQUESTS_VIEW_LABEL}
        gutter={gutter}
        onSelect={list.setView}
        options={VIEWS}
        selected={view}
        testID="requests-views"
        trailing={
          <Chip
            appearance="original-blue"
            icon={<ListFilter color={filterCount > 0 ? obColors.action : obColors.ink} size={18} />}
            isChosen={filterCount > 0}
            label={filterCount > 0 ? `${REQUESTS_SORT} ${filterCount}` : REQUESTS_SORT}
            onPress={onSort}
            paddingHorizontal={spacing.md}
            role="button"
            spoken={
              filterCount > 0 ? `${REQUESTS_SORT_SPOKEN}, ${filterCount} on` : REQUESTS_SORT_SPOKEN
            }
            testID="requests-sort"
            textStyle={obType.label}
          />
        }
      />
      {hasNothingOpen(list) ? <StartNew gutter={gutter} /> : null}
    </View>
  );
}

/** Everything that the customer ever asked for is over. */
const hasNothingOpen = ({ view, hasPeriod, bookings }: BookingList): boolean =>
  view === 'all' &&
  !hasPeriod &&
  bookings.length > 0 &&
  bookings.every((booking) => ['neutral', 'success'].includes(requestTone(booking)));

function StartNew({ gutter }: { gutter: number }) {
  const router = useRouter();
  return (
    <View style={[styles.startNew, { marginHorizontal: gutter }]} testID="requests-start-new">
      <View style={styles.note}>
        <Check color={obColors.sageInk} size={18} />
        <Text style={styles.noteWords}>{HOME_GET_QUOTES_NOTE}</Text>
      </View>
      <Button
        appearance="original-blue"
        onPress={() => router.push(Routes.CUSTOMER.SERVICES)}
        testID="requests-start-new-action"
        title={REQUESTS_START_NEW}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.md, paddingBottom: spacing.base, paddingTop: spacing.base },
  words: { gap: spacing.xs },
  title: { ...obType.titleLarge, color: obColors.ink },
  line: { ...obType.body, color: obColors.inkBody },
  startNew: {
    backgroundColor: obColors.sage,
    borderRadius: obRadius.card,
    gap: spacing.md,
    padding: spacing.base,
  },
  note: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  noteWords: { ...obType.bodyStrong, color: obColors.sageInk, flexShrink: 1 },
});
