import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { cardWords } from '@/areas/bookings/bookings-list/card-words';
import SlotPhoto from '@/areas/catalogue/SlotPhoto';
import { ArrowRight, ChevronRight } from '@/components/icons';
import { ObStatusTag } from '@/components/ObStatusTag';
import { PressCard } from '@/components/PressCard';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { useWordRoom } from '@/hooks/useWordRoom';
import type { Booking } from '@/services/bookings/booking.types';

const CHEVRON_SIZE = 20;

type BookingCardProps = {
  booking: Booking;
  /** The photo of the service. */
  slot: string;
  photoWidth: number;
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
};

/** One request or booking of the customer's list. */
export function BookingCard({ booking, slot, photoWidth, style, onPress }: BookingCardProps) {
  const words = cardWords(booking);
  const { tag, price, next } = words;
  const wordRoom = useWordRoom(words.service, obType.title.fontSize);
  const testID = (part: string) => `requests-card-${part}${booking.id}`;
  return (
    <PressCard
      label={words.spoken}
      onPress={onPress}
      style={[styles.card, style]}
      testID={testID('')}
    >
      <View style={styles.top}>
        <SlotPhoto
          slot={slot}
          style={[styles.photo, { width: photoWidth }]}
          testID={testID('photo-')}
        />
        <View style={[styles.head, { flexBasis: wordRoom + CHEVRON_SIZE + spacing.xs }]}>
          <View style={styles.titleRow}>
            <Text style={styles.title}>{words.service}</Text>
            <ChevronRight color={obColors.inkMuted} size={CHEVRON_SIZE} />
          </View>
          <ObStatusTag
            accessibilityLabel={tag.spoken}
            label={tag.label}
            testID={testID('tag-')}
            tone={tag.tone}
          />
        </View>
      </View>
      {words.description ? (
        <Text numberOfLines={2} style={styles.description}>
          {words.description}
        </Text>
      ) : null}
      <View style={styles.lines}>
        {words.provider ? <Text style={styles.strong}>{words.provider}</Text> : null}
        {words.area ? <Text style={styles.line}>{words.area}</Text> : null}
        <View style={styles.ends}>
          {words.date ? <Text style={styles.line}>{words.date}</Text> : null}
          {price ? (
            <Text style={price.isAgreed ? styles.strong : styles.muted}>{price.text}</Text>
          ) : null}
        </View>
      </View>
      {next ? (
        <View style={styles.next} testID={testID('next-')}>
          {next.isAction ? null : <View style={styles.dot} />}
          <Text style={next.isAction ? styles.action : styles.info}>{next.words}</Text>
          {next.isAction ? <ArrowRight color={obColors.action} size={18} /> : null}
        </View>
      ) : null}
    </PressCard>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: obRadius.cardLarge, gap: spacing.md },
  // A name with a long word stands below the photo where it has no room beside it.
  top: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  photo: {
    alignSelf: 'flex-start',
    aspectRatio: 1.5,
    backgroundColor: obColors.card,
    borderRadius: obRadius.photo,
  },
  head: { flexGrow: 1, flexShrink: 1, gap: spacing.sm },
  titleRow: { flexDirection: 'row', gap: spacing.xs, justifyContent: 'space-between' },
  title: { ...obType.title, color: obColors.ink, flex: 1 },
  description: { ...obType.body, color: obColors.inkBody },
  lines: { gap: 2 },
  // Side by side as long as both have room.
  ends: {
    columnGap: spacing.base,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: 2,
  },
  line: { ...obType.meta, color: obColors.inkBody },
  strong: { ...obType.metaStrong, color: obColors.ink },
  muted: { ...obType.meta, color: obColors.inkMuted },
  next: {
    alignItems: 'center',
    borderTopColor: obColors.line,
    borderTopWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.sm,
    paddingTop: spacing.md,
  },
  dot: { backgroundColor: obColors.successInk, borderRadius: 4, height: 8, width: 8 },
  action: { ...obType.label, color: obColors.action, flexShrink: 1 },
  info: { ...obType.meta, color: obColors.inkBody, flexShrink: 1 },
});
