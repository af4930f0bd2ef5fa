import type { ReactElement, ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { LoadingBlock } from '@/components/LoadingBlock';
import { RetryLine } from '@/components/RetryLine';
import { Skeleton } from '@/components/Skeleton';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';

type SectionBodyProps<Item> = {
  items: readonly Item[] | undefined;
  query: { isError: boolean; isFetching: boolean; refetch: () => unknown };
  /** What the section lists: "jobs". */
  noun: string;
  /** What it says when there are none. */
  empty: string;
  renderRow: (item: Item, isLast: boolean) => ReactElement;
};

/** The few rows of one section, or what stands there in their place. What was read once stays. */
export function SectionBody<Item>({
  items,
  query,
  noun,
  empty,
  renderRow,
}: SectionBodyProps<Item>) {
  const failure = query.isError ? (
    <RetryLine
      isBusy={query.isFetching}
      label="Retry"
      onRetry={() => void query.refetch()}
      spoken={`Retry loading ${noun}`}
      text={`Couldn't load ${noun}`}
      way="link"
    />
  ) : null;
  if (items?.length) {
    return (
      <View>
        {failure}
        {items.map((item, index) => renderRow(item, index === items.length - 1))}
      </View>
    );
  }
  if (failure) return failure;
  if (items) return <SectionLine>{empty}</SectionLine>;
  return (
    <LoadingBlock name={`Loading ${noun}`}>
      <Skeleton borderRadius={obRadius.field} height={72} width="100%" />
    </LoadingBlock>
  );
}

export const SectionLine = ({ children }: { children: ReactNode }) => (
  <Text style={styles.line}>{children}</Text>
);

const styles = StyleSheet.create({ line: { ...obType.body, color: obColors.inkBody } });
