import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { QUOTE_NEW_PROVIDER } from '@/areas/job-state/customer-requests-copy';
import { ObAvatar } from '@/components/ObAvatar';
import { ObStatusTag } from '@/components/ObStatusTag';
import { RatingStar } from '@/components/RatingStar';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { QuoteProvider as Provider } from '@/services/quotes/quote.types';
import { ratingText } from '@/utils/rating';

type QuoteProviderProps = {
  provider: Provider | null | undefined;
  name: string;
  /** The most lines that the name may take; else it is shown whole. */
  nameLines?: number;
  avatarTestID?: string;
  /** What else is known about them, under the rating. */
  children?: ReactNode;
};

/** Who sent a quote, and what other customers make of them. */
export function QuoteProvider({
  provider,
  name,
  nameLines,
  avatarTestID,
  children,
}: QuoteProviderProps) {
  const { personName } = provider ?? {};
  return (
    <View style={styles.row}>
      <ObAvatar name={name} size={48} testID={avatarTestID} uri={provider?.photoUrl} />
      <View style={styles.words}>
        <Text numberOfLines={nameLines} style={styles.name}>
          {name}
        </Text>
        {personName && personName !== name ? <Text style={styles.line}>{personName}</Text> : null}
        {provider && !provider.isNew ? (
          <Rating provider={provider} />
        ) : (
          <ObStatusTag label={QUOTE_NEW_PROVIDER} testID="quote-new-provider" tone="oat" />
        )}
        {children}
      </View>
    </View>
  );
}

function Rating({ provider: { ratingAverage, ratingCount } }: { provider: Provider }) {
  const rating = ratingText(ratingAverage);
  const count = ratingCount ?? 0;
  return (
    <View
      accessibilityLabel={`Rated ${rating} from ${count} reviews`}
      accessible
      style={styles.rating}
      testID="quote-rating"
    >
      <RatingStar size={14} />
      <Text style={styles.line}>{`${rating} (${count} reviews)`}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  words: { flex: 1, gap: 2 },
  name: { ...obType.bodyStrong, color: obColors.ink },
  line: { ...obType.meta, color: obColors.inkBody, flexShrink: 1 },
  rating: { alignItems: 'center', flexDirection: 'row', gap: spacing.xs },
});
