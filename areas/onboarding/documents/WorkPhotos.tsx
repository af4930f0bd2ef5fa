import { StyleSheet, Text, View } from 'react-native';

import type { DocumentPhotos } from '@/areas/onboarding/documents/useDocumentPhotos';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { ImagePlus } from '@/components/icons';
import { LazyImage } from '@/components/LazyImage';
import { obBox, obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { MOST_WORK_PHOTOS } from '@/services/onboarding/application-fields';
import { useOnboardingStore } from '@/services/onboarding/onboarding.store';

type WorkPhotosProps = { photos: DocumentPhotos; onAdd: () => void };

/** What somebody has done so far: customers see it from the first day. */
export function WorkPhotos({ photos, onAdd }: WorkPhotosProps) {
  const { workPhotoUrls, removeWorkPhoto } = useOnboardingStore();
  const { isBusy, uploading, previews, workPhotoProblem } = photos;
  const isFull = workPhotoUrls.length >= MOST_WORK_PHOTOS;

  return (
    <View style={styles.card} testID="onboarding-work-photos-section">
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={styles.title}>
          Work photos (recommended)
        </Text>
        <Text style={styles.count} testID="onboarding-work-photos-count">
          {workPhotoUrls.length} / {MOST_WORK_PHOTOS}
        </Text>
      </View>
      <Text style={styles.text}>
        Add up to {MOST_WORK_PHOTOS} photos of your past work now so your profile is ready for
        customers as soon as you are approved.
      </Text>
      <FormError appearance="original-blue" text={workPhotoProblem} />
      {workPhotoUrls.length > 0 ? (
        <View style={styles.photos} testID="onboarding-work-photos-list">
          {workPhotoUrls.map((reference, index) => (
            <View key={reference} style={styles.item} testID={`onboarding-work-photo-${index}`}>
              <LazyImage
                accessibilityLabel={`Work photo ${index + 1}`}
                containerStyle={styles.photo}
                source={previews[reference] ?? reference}
              />
              <Button
                accessibilityLabel={`Remove work photo ${index + 1}`}
                appearance="original-blue"
                disabled={isBusy}
                onPress={() => removeWorkPhoto(reference)}
                size="sm"
                title="Remove"
                variant="ghost"
              />
            </View>
          ))}
        </View>
      ) : null}
      <Button
        accessibilityLabel="Add work photo"
        appearance="original-blue"
        busyTitle="Uploading work photo..."
        disabled={isBusy || isFull}
        icon={isFull ? undefined : ImagePlus}
        loading={uploading === 'workPhoto'}
        onPress={onAdd}
        testID="onboarding-add-work-photo"
        title={isFull ? `Maximum ${MOST_WORK_PHOTOS} work photos added` : 'Add work photo'}
        variant="outline"
      />
    </View>
  );
}

const PHOTO = 96;

const styles = StyleSheet.create({
  card: { ...obBox.card, ...obBox.edged, gap: spacing.md },
  heading: {
    alignItems: 'baseline',
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
  },
  title: { ...obType.title, color: obColors.ink, flexShrink: 1 },
  count: { ...obType.metaStrong, color: obColors.inkBody, fontVariant: ['tabular-nums'] },
  text: { ...obType.meta, color: obColors.inkBody },
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  item: { width: PHOTO },
  photo: { borderRadius: obRadius.photo, height: PHOTO, width: PHOTO },
});
