import { StyleSheet, Text, View } from 'react-native';

import {
  DEFAULT_MIN_WORK_PHOTOS,
  type WorkPhotoQualityHint,
} from '@/areas/provider-tools/work-photos';
import { Button } from '@/components/Button';
import { AlertTriangle, Camera, Check } from '@/components/icons';
import { obBox, obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { countOf } from '@/services/http/service-answer';
import { counted } from '@/utils/duration-format';

type WorkPhotosStepCardProps = {
  photoCount: number;
  /** How many it takes to receive requests. */
  minRequired?: number;
  /** Tips for the photo that is being added. */
  qualityHints?: readonly WorkPhotoQualityHint[];
  /** Without it there is no button. */
  onAddPhoto?: () => void;
  saving?: boolean;
  disabled?: boolean;
  testID?: string;
};

/** How far a Service Provider has come with the photos of their own work. */
export function WorkPhotosStepCard({
  photoCount,
  minRequired = DEFAULT_MIN_WORK_PHOTOS,
  qualityHints = [],
  onAddPhoto,
  saving = false,
  disabled = false,
  testID = 'work-photos-step-card',
}: WorkPhotosStepCardProps) {
  const count = countOf(photoCount);
  const minimum = countOf(minRequired);
  const missing = Math.max(0, minimum - count);
  const isReady = missing === 0;
  const progress =
    minimum > 0 ? `${count} of ${counted(minimum, 'photo')}` : counted(count, 'photo');

  return (
    <View style={styles.card} testID={testID}>
      <View style={styles.head}>
        <View style={styles.topic}>
          <View aria-hidden>
            <Camera color={obColors.action} size={22} />
          </View>
          <Text style={styles.title}>Photos of your own work</Text>
        </View>
        <Standing isReady={isReady} testID={`${testID}-status`} />
      </View>
      <Text style={styles.text} testID={`${testID}-progress`}>
        {progress} of your own work added
      </Text>
      <View
        accessibilityRole="progressbar"
        accessible
        aria-label="Photos of your own work"
        aria-valuemax={minimum}
        aria-valuemin={0}
        aria-valuenow={Math.min(count, minimum)}
        style={styles.track}
      >
        <View
          style={[
            styles.fill,
            isReady && styles.full,
            { width: `${isReady ? 100 : Math.round((count / minimum) * 100)}%` },
          ]}
        />
      </View>
      <Text style={styles.text} testID={`${testID}-note`}>
        {isReady
          ? 'Your work photos meet the minimum to go live.'
          : `Add ${counted(missing, 'more photo')} of your own work to go live.`}
      </Text>
      <PhotoQualityTips hints={qualityHints} testID={`${testID}-hint`} />
      {onAddPhoto ? (
        <Button
          accessibilityLabel={saving ? 'Saving work photo' : 'Add work photo'}
          appearance="original-blue"
          busyTitle="Saving…"
          disabled={disabled}
          loading={saving}
          onPress={onAddPhoto}
          testID={`${testID}-add-button`}
          title="Add work photo"
        />
      ) : null}
    </View>
  );
}

type PhotoQualityTipsProps = { hints: readonly WorkPhotoQualityHint[]; testID: string };

/** What would make the photo that is being added a better one. */
export function PhotoQualityTips({ hints, testID }: PhotoQualityTipsProps) {
  if (hints.length === 0) return null;
  return (
    <View accessibilityLiveRegion="polite" style={styles.hints} testID={`${testID}s`}>
      <View style={styles.heading}>
        <View aria-hidden>
          <AlertTriangle color={obColors.oatInk} size={18} />
        </View>
        <Text style={styles.hintsTitle}>Photo quality tips</Text>
      </View>
      {hints.map(({ code, message }) => (
        <Text key={code} style={styles.hint} testID={`${testID}-${code}`}>
          {message}
        </Text>
      ))}
    </View>
  );
}

function Standing({ isReady, testID }: { isReady: boolean; testID: string }) {
  return (
    <View
      accessibilityLabel={isReady ? 'Ready' : 'Required to go live'}
      accessible
      style={[styles.pill, isReady && styles.readyPill]}
      testID={testID}
    >
      {isReady ? <Check color={obColors.successInk} size={14} strokeWidth={3} /> : null}
      <Text style={[styles.pillWords, isReady && styles.readyWords]}>
        {isReady ? 'Ready' : 'Required'}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...obBox.card, gap: spacing.sm },
  // Side by side as long as both have room.
  head: { alignItems: 'center', flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  topic: {
    alignItems: 'center',
    flexDirection: 'row',
    flexGrow: 1,
    flexShrink: 1,
    gap: spacing.sm,
  },
  title: { ...obType.bodyStrong, color: obColors.ink, flexShrink: 1 },
  heading: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  text: { ...obType.meta, color: obColors.inkBody },
  track: {
    backgroundColor: obColors.disabled,
    borderRadius: obRadius.round,
    height: 6,
    overflow: 'hidden',
  },
  fill: { backgroundColor: obColors.action, borderRadius: obRadius.round, height: '100%' },
  full: { backgroundColor: obColors.successInk },
  hints: {
    backgroundColor: obColors.oat,
    borderRadius: obRadius.button,
    gap: spacing.xs,
    padding: spacing.md,
  },
  hintsTitle: { ...obType.metaStrong, color: obColors.oatInk, flex: 1 },
  hint: { ...obType.meta, color: obColors.oatInk },
  pill: {
    alignItems: 'center',
    backgroundColor: obColors.oat,
    borderRadius: obRadius.tag,
    flexDirection: 'row',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: 3,
  },
  readyPill: { backgroundColor: obColors.success },
  pillWords: { ...obType.small, color: obColors.oatInk },
  readyWords: { color: obColors.successInk },
});
