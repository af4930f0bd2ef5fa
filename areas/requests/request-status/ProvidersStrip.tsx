import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { MessageButton } from '@/areas/requests/request-status/MessageButton';
import { type StripEntry, stripEntries } from '@/areas/requests/request-status/people';
import { Section } from '@/areas/requests/request-status/Section';
import type { Request } from '@/areas/requests/request-status/useRequest';
import { useRequestLinks } from '@/areas/requests/useRequestLinks';
import { ObAvatar } from '@/components/ObAvatar';
import { ObStatusTag } from '@/components/ObStatusTag';
import { RatingStar } from '@/components/RatingStar';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { ratingText } from '@/utils/rating';

const TITLE = 'Service Providers on your request';

type ProvidersStripProps = {
  request: Request;
  /** The list runs to the edges of the screen. */
  gutter: number;
};

export function ProvidersStrip({ request, gutter }: ProvidersStripProps) {
  const { answers, invited, config, bookingId } = request;
  const entries = stripEntries(answers, invited, config.requestThreadsEnabled);
  if (entries.length === 0) return null;
  return (
    <Section testID="request-detail-provider-strip" title={TITLE}>
      <ScrollView
        accessibilityLabel={TITLE}
        contentContainerStyle={[styles.list, { paddingHorizontal: gutter }]}
        horizontal
        showsHorizontalScrollIndicator={false}
        style={{ marginHorizontal: -gutter }}
      >
        {entries.map((entry) => (
          <ProviderChip key={entry.providerId} bookingId={bookingId} entry={entry} />
        ))}
      </ScrollView>
    </Section>
  );
}

function ProviderChip({ bookingId, entry }: { bookingId: string; entry: StripEntry }) {
  const links = useRequestLinks(bookingId);
  const { providerId, providerUserId, quoteId, name, photoUrl, rating, status } = entry;
  return (
    <View style={styles.chip} testID={`request-provider-chip-${providerId}`}>
      <Pressable
        accessibilityLabel={`Open ${name} profile, ${status.label}`}
        accessibilityRole="button"
        onPress={() => links.toProfile(providerId, quoteId)}
        style={({ pressed }) => [styles.top, pressed && styles.pressed]}
      >
        <ObAvatar name={name} size={48} uri={photoUrl} />
        <Text numberOfLines={1} style={styles.name}>
          {name.split(/\s+/)[0] || name}
        </Text>
        {rating === null ? (
          <Text style={styles.rating}>New</Text>
        ) : (
          <View style={styles.stars}>
            <RatingStar size={14} />
            <Text style={styles.rating}>{ratingText(rating)}</Text>
          </View>
        )}
        <View style={styles.tag}>
          <ObStatusTag label={status.label} tone={status.tone} />
        </View>
      </Pressable>
      {entry.canMessage && providerUserId ? (
        <MessageButton name={name} onPress={() => links.toChat(providerUserId)} variant="ghost" />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing.md },
  chip: {
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    gap: spacing.sm,
    justifyContent: 'space-between',
    padding: spacing.md,
    width: 136,
  },
  top: { alignItems: 'center', gap: spacing.xs },
  pressed: { opacity: 0.7 },
  name: { ...obType.bodyStrong, color: obColors.ink, maxWidth: '100%' },
  stars: { alignItems: 'center', flexDirection: 'row', gap: spacing.xs },
  rating: { ...obType.small, color: obColors.inkBody },
  tag: { alignItems: 'center', maxWidth: '100%' },
});
