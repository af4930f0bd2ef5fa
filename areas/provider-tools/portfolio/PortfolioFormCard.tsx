import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { PickCard } from '@/areas/provider-tools/PickCard';
import { PickedPhoto } from '@/areas/provider-tools/PickedPhoto';
import {
  formatVideoDuration,
  MEDIA_WORDS,
  normalizePickedDurationSeconds,
} from '@/areas/provider-tools/portfolio/portfolio-words';
import type {
  PortfolioForm,
  PortfolioFormView,
} from '@/areas/provider-tools/portfolio/usePortfolioForm';
import type { WorkPhotoQualityHint } from '@/areas/provider-tools/work-photos';
import { PhotoQualityTips } from '@/areas/provider-tools/WorkPhotosStepCard';
import { Button } from '@/components/Button';
import { Card } from '@/components/Card';
import { Chip } from '@/components/Chip';
import { ColumnInput } from '@/components/ColumnInput';
import { Camera, PlayCircle, Video } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

export const FORM_MAX_WIDTH = 760;
const LONGEST_CAPTION = 500;
const MAX_PREVIEW_HEIGHT = 320;

type PortfolioFormCardProps = {
  form: PortfolioForm;
  view: PortfolioFormView;
  hints: readonly WorkPhotoQualityHint[];
};

export function PortfolioFormCard({ form, view, hints }: PortfolioFormCardProps) {
  const isAdding = form.item === null;
  return (
    <Card appearance="original-blue" style={styles.card}>
      <View style={styles.parts} testID="portfolio-form-card">
        <Text accessibilityLiveRegion="polite" accessibilityRole="header" style={styles.title}>
          {isAdding ? MEDIA_WORDS[form.media].formTitle : 'Edit caption'}
        </Text>
        {isAdding ? (
          <>
            <MediaChoice form={form} view={view} />
            <MediaPart form={form} view={view} />
            <PhotoQualityTips hints={hints} testID="portfolio-quality-hint" />
          </>
        ) : null}
        <ColumnInput
          accessibilityLabel="Public work photo caption, optional"
          editable={!view.isLocked}
          maxLength={LONGEST_CAPTION}
          multiline
          numberOfLines={2}
          onChangeText={(caption) => view.change({ caption })}
          placeholder="Caption (optional)"
          value={form.caption}
        />
      </View>
    </Card>
  );
}

type PartProps = Pick<PortfolioFormCardProps, 'form' | 'view'>;

const MEDIA = [
  { media: 'photo', label: 'Photo', icon: Camera },
  { media: 'video', label: 'Video', icon: Video },
] as const;

const MediaChoice = ({ form, view }: PartProps) => (
  <View accessibilityLabel="Portfolio media type" accessibilityRole="tablist" style={styles.tabs}>
    {MEDIA.map(({ media, label, icon: Icon }) => {
      const isChosen = form.media === media;
      return (
        <Chip
          key={media}
          appearance="original-blue"
          chosenLook="filled"
          disabled={view.isLocked}
          icon={<Icon color={isChosen ? obColors.headerInk : obColors.inkBody} size={18} />}
          isChosen={isChosen}
          label={label}
          onPress={() => view.setMedia(media)}
          role="tab"
          style={styles.tab}
          testID={`portfolio-media-${media}`}
        />
      );
    })}
  </View>
);

function MediaPart({ form: { media, picked }, view }: PartProps) {
  const { height } = useWindowDimensions();
  if (!picked)
    return (
      <PickCard
        {...MEDIA_WORDS[media].toPick}
        disabled={view.isLocked}
        icon={media === 'photo' ? Camera : Video}
        onPress={view.pick}
        testID={`portfolio-pick-${media}`}
      />
    );
  if (media === 'video') return <PickedVideo length={picked.duration} view={view} />;
  return (
    <View style={[styles.preview, { maxWidth: Math.min(MAX_PREVIEW_HEIGHT, height * 0.4) }]}>
      <PickedPhoto
        changeSpoken="Choose a different work photo"
        disabled={view.isLocked}
        onChange={view.pick}
        shape={1}
        uri={picked.uri}
      />
    </View>
  );
}

type PickedVideoProps = { length?: number | null; view: PortfolioFormView };

function PickedVideo({ length, view }: PickedVideoProps) {
  const clock = formatVideoDuration(normalizePickedDurationSeconds(length));
  return (
    <View style={styles.video} testID="portfolio-video-preview">
      <View aria-hidden>
        <PlayCircle color={obColors.action} size={28} />
      </View>
      <View style={styles.videoWords}>
        <Text style={styles.videoTitle}>Work video selected</Text>
        <Text style={styles.videoLength}>{clock ? `Duration ${clock}` : 'Ready to upload'}</Text>
      </View>
      <Button
        accessibilityLabel="Choose a different work video"
        appearance="original-blue"
        disabled={view.isLocked}
        fullWidth={false}
        onPress={view.pick}
        size="sm"
        title="Change"
        variant="ghost"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { alignSelf: 'center', maxWidth: FORM_MAX_WIDTH, width: '100%' },
  parts: { gap: spacing.base },
  title: { ...obType.title, color: obColors.ink },
  tabs: { flexDirection: 'row', gap: spacing.sm },
  tab: { flex: 1 },
  preview: { alignSelf: 'center', width: '100%' },
  video: {
    alignItems: 'center',
    backgroundColor: obColors.card,
    borderRadius: obRadius.photo,
    flexDirection: 'row',
    gap: spacing.md,
    paddingLeft: spacing.base,
    paddingVertical: spacing.sm,
  },
  videoWords: { flex: 1 },
  videoTitle: { ...obType.bodyStrong, color: obColors.ink },
  videoLength: { ...obType.meta, color: obColors.inkBody },
});
