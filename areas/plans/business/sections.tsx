/** What the sections of a company workspace are made of. */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { IconComponent } from '@/components/icons';
import { MorePages } from '@/components/MorePages';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { Pages } from '@/hooks/usePages';

type SectionHeadingProps = { icon: IconComponent; title: string; subtitle: string };

export const SectionHeading = ({ icon: Icon, title, subtitle }: SectionHeadingProps) => (
  <View style={styles.heading}>
    <View style={styles.titleRow}>
      <Icon color={obColors.action} size={22} />
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
    </View>
    <Text style={styles.text}>{subtitle}</Text>
  </View>
);

export const SectionError = ({ text }: { text: string }) => (
  <Text accessibilityLiveRegion="polite" accessibilityRole="alert" style={styles.error}>
    {text} Pull down to retry.
  </Text>
);

const SectionText = ({ text }: { text: string }) => <Text style={styles.text}>{text}</Text>;

type PagedSectionProps<Item> = SectionHeadingProps & {
  list: Pages & { read: { data: Item[] | undefined; isError: boolean; isFetching: boolean } };
  failure: string;
  loading: string;
  empty: string;
  more: string;
  renderItem: (item: Item) => ReactNode;
};

/** Records that come in pages, twenty at a press. What was read stays when it can't be read again. */
export function PagedSection<Item>({
  list,
  failure,
  loading,
  empty,
  more,
  renderItem,
  ...heading
}: PagedSectionProps<Item>) {
  const { data, isError, isFetching } = list.read;
  return (
    <View style={styles.section}>
      <SectionHeading {...heading} />
      {isError && !isFetching ? <SectionError text={failure} /> : null}
      {!data && isFetching ? <SectionText text={loading} /> : null}
      {data?.length === 0 ? <SectionText text={empty} /> : null}
      <View style={styles.cards}>{data?.map(renderItem)}</View>
      <MorePages busyTitle="Loading…" failure={failure} list={list} title={more} />
    </View>
  );
}

export const companyCard = {
  borderColor: obColors.line,
  borderRadius: obRadius.card,
  borderWidth: borderWidth.thin,
  flexBasis: 300,
  flexGrow: 1,
  flexShrink: 1,
  gap: spacing.xs,
  padding: spacing.base,
} as const;

const styles = StyleSheet.create({
  section: { gap: spacing.md },
  heading: { gap: spacing.xs },
  titleRow: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  title: { ...obType.title, color: obColors.ink, flexShrink: 1 },
  text: { ...obType.meta, color: obColors.inkBody },
  error: { ...obType.meta, color: obColors.danger },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
});
