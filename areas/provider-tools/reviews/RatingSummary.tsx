import { StyleSheet, Text, View } from 'react-native';

import { averageOf, reviewCount } from '@/areas/provider-tools/reviews/rating-words';
import { Stars } from '@/areas/provider-tools/reviews/Stars';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { OwnReviewSummary } from '@/services/provider/provider-self.types';

export function RatingSummary({ summary }: { summary: OwnReviewSummary }) {
  const average = averageOf(summary);
  return (
    <View style={styles.card} testID="reviews-summary">
      <Text style={styles.average}>{average ?? 'New'}</Text>
      <View style={styles.words}>
        {average === null ? null : <Stars rating={summary.overall ?? 0} size={18} />}
        <Text style={styles.count}>{reviewCount(summary)}</Text>
        {average === null ? (
          <Text style={styles.count}>Customers see your stars from 3 reviews.</Text>
        ) : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    ...obBox.card,
    alignItems: 'center',
    columnGap: spacing.base,
    flexDirection: 'row',
    flexWrap: 'wrap',
  },
  average: { ...obType.headline, color: obColors.ink, fontVariant: ['tabular-nums'] },
  words: { flexBasis: 160, flexGrow: 1, flexShrink: 1, gap: 2 },
  count: { ...obType.meta, color: obColors.inkBody },
});
