import type { ReactElement, ReactNode } from 'react';
import { FlatList, ScrollView, StyleSheet, View, type FlatListProps } from 'react-native';

import { NamedBox } from '@/components/NamedBox';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

type SideAndListProps<Item> = Pick<
  FlatListProps<Item>,
  'data' | 'keyExtractor' | 'renderItem' | 'refreshControl'
> & {
  /** What a screen reader calls all of it. */
  name?: string;
  side: ReactElement;
  /** Heads the list. */
  head: ReactNode;
  /** In place of a list that has nothing. */
  empty: ReactElement | null;
  testID?: string;
};

/** A long list and what belongs to it: above it on a phone, at its left where there is room. */
export function SideAndList<Item>({
  name,
  side,
  head,
  empty,
  testID,
  ...list
}: SideAndListProps<Item>) {
  const { isPhone } = useResponsive();
  const column = [styles.column, { paddingHorizontal: usePhoneGutter() }];
  return (
    <NamedBox
      accessibilityLabel={name}
      style={[styles.page, !isPhone && styles.wide]}
      testID={testID}
    >
      {isPhone ? null : (
        <ScrollView
          contentContainerStyle={column}
          keyboardShouldPersistTaps="handled"
          style={styles.side}
        >
          {side}
        </ScrollView>
      )}
      <FlatList
        {...list}
        contentContainerStyle={column}
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={empty}
        ListHeaderComponent={
          <View style={styles.head}>
            {isPhone ? side : null}
            {head}
          </View>
        }
        style={styles.list}
      />
    </NamedBox>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  wide: { alignSelf: 'center', flexDirection: 'row', maxWidth: 1180, width: '100%' },
  side: { flex: 2 },
  list: { flex: 3 },
  column: { paddingVertical: spacing.base },
  head: { gap: spacing.lg },
});
