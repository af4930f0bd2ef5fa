import { StyleSheet, Text, View } from 'react-native';

import { Star } from '@/components/icons';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { RATING_STAR_EDGE } from '@/utils/rating';

const FIVE = [1, 2, 3, 4, 5];

type StarsProps = { rating: number; size: number; showsNumber?: boolean };

/** A rating as five stars, filled up to the nearest whole one. */
export function Stars({ rating, size, showsNumber = false }: StarsProps) {
  const filled = Math.min(5, Math.max(0, Math.round(rating)));
  return (
    <View accessibilityLabel={`${filled} out of 5 stars`} accessible style={styles.stars}>
      {FIVE.map((star) => (
        <Star
          key={star}
          color={obColors.star}
          fill={star <= filled ? obColors.star : 'none'}
          size={size}
          strokeWidth={RATING_STAR_EDGE}
        />
      ))}
      {showsNumber ? <Text style={styles.number}>{filled}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  stars: { alignItems: 'center', flexDirection: 'row', gap: 2 },
  number: {
    ...obType.metaStrong,
    color: obColors.ink,
    fontVariant: ['tabular-nums'],
    marginLeft: spacing.xs,
  },
});
