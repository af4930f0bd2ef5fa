import { useQuery } from '@tanstack/react-query';
import { StyleSheet, Text, View } from 'react-native';

import { averageOf, reviewCount } from '@/areas/provider-tools/reviews/rating-words';
import { ObStatusTag } from '@/components/ObStatusTag';
import { RatingStar } from '@/components/RatingStar';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { OwnReviewSummary } from '@/services/provider/provider-self.types';
import { ownRatingQuery } from '@/services/provider/provider-tools.cache';

type IdentityProps = { name: string; person?: string };

export function PublicIdentity({ name, person }: IdentityProps) {
  const { data: summary } = useQuery(ownRatingQuery);
  return (
    <View style={styles.block} testID="public-profile-identity">
      <Text style={styles.name}>{name}</Text>
      {person ? <Text style={styles.person}>{person}</Text> : null}
      {summary ? <Rating summary={summary} /> : null}
    </View>
  );
}

function Rating({ summary }: { summary: OwnReviewSummary }) {
  const average = averageOf(summary);
  const count = reviewCount(summary);
  const words = `${average ?? 'New'} · ${count}`;
  if (average === null) return <ObStatusTag label={words} tone="soft" />;
  return (
    <View
      accessibilityLabel={`${average} out of 5 stars, ${count}`}
      accessible
      style={styles.rating}
    >
      <RatingStar size={18} />
      <Text style={styles.ratingWords}>{words}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.xs },
  name: { ...obType.titleLarge, color: obColors.ink },
  person: { ...obType.body, color: obColors.inkBody },
  rating: { alignItems: 'center', flexDirection: 'row', gap: spacing.xs },
  ratingWords: { ...obType.bodyStrong, color: obColors.ink, flexShrink: 1 },
});
