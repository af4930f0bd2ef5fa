import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import {
  ASPECT_LABELS,
  MOST_PHOTOS,
  TAG_LABELS,
  toggleTag,
} from '@/areas/bookings/review/review-form';
import type { ReviewEditing } from '@/areas/bookings/review/useReviewForm';
import { PickedPhotos } from '@/areas/media/PickedPhotos';
import { CheckChip } from '@/components/CheckChip';
import { Lock } from '@/components/icons';
import { ColumnInput } from '@/components/ColumnInput';
import { LiveBox } from '@/components/LiveBox';
import { STAR_WORDS, StarInput } from '@/components/StarInput';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { REVIEW_ASPECTS, REVIEW_TAGS } from '@/services/bookings/reviews.service';

/** What somebody can add who has more to say. */
export function ReviewDetails({ editing }: { editing: ReviewEditing }) {
  const { form, change, photos, isSending } = editing;
  return (
    <>
      <View style={styles.section}>
        <Heading>Ratings</Heading>
        {REVIEW_ASPECTS.map((aspect) => {
          const stars = form.aspects[aspect] ?? 0;
          return (
            <View key={aspect}>
              <Text style={styles.label}>{ASPECT_LABELS[aspect]}</Text>
              <View style={styles.stars}>
                <StarInput
                  label={ASPECT_LABELS[aspect]}
                  onChange={(value) => change({ aspects: { ...form.aspects, [aspect]: value } })}
                  size={22}
                  value={stars}
                  wordShown
                />
                <Text style={styles.word} testID={`review-sub-word-${aspect}`}>
                  {STAR_WORDS[stars]}
                </Text>
              </View>
            </View>
          );
        })}
      </View>
      <View style={styles.section}>
        <Heading>What went well?</Heading>
        <View style={styles.tags}>
          {REVIEW_TAGS.map((tag) => {
            const isChosen = form.tags.includes(tag);
            return (
              <CheckChip
                key={tag}
                isChosen={isChosen}
                label={TAG_LABELS[tag]}
                onPress={() => change({ tags: toggleTag(form.tags, tag) })}
                role="checkbox"
              />
            );
          })}
        </View>
      </View>
      <View style={styles.section}>
        <Heading>{`Photos (up to ${MOST_PHOTOS})`}</Heading>
        <PickedPhotos
          addLabel="Add review photo"
          disabled={isSending}
          max={MOST_PHOTOS}
          noun="review photo"
          picker={photos}
        />
        {photos.isUploading ? (
          <LiveBox style={styles.uploading}>
            <ActivityIndicator color={obColors.action} size="small" />
            <Text style={styles.line}>Uploading photos…</Text>
          </LiveBox>
        ) : null}
      </View>
      <View style={styles.section}>
        <ColumnInput
          label="Note to Dalvenora (optional)"
          maxLength={1000}
          multiline
          numberOfLines={3}
          onChangeText={(privateNote) => change({ privateNote })}
          placeholder="Only Dalvenora support reads this"
          value={form.privateNote}
        />
        <View style={styles.secret}>
          <View aria-hidden>
            <Lock color={obColors.inkBody} size={16} />
          </View>
          <Text style={[styles.line, styles.filling]}>
            Not shown to the Service Provider or in public.
          </Text>
        </View>
      </View>
    </>
  );
}

const Heading = ({ children }: { children: string }) => (
  <Text accessibilityRole="header" style={styles.heading}>
    {children}
  </Text>
);

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  heading: { ...obType.title, color: obColors.ink },
  label: { ...obType.body, color: obColors.ink },
  stars: { alignItems: 'center', columnGap: spacing.sm, flexDirection: 'row', flexWrap: 'wrap' },
  word: { ...obType.metaStrong, color: obColors.inkBody },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  uploading: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  line: { ...obType.meta, color: obColors.inkBody },
  secret: { flexDirection: 'row', gap: spacing.xs },
  filling: { flex: 1 },
});
