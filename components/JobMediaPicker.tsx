import { Fragment, type ReactElement, type ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { AndroidVideoRecorder } from '@/components/AndroidVideoRecorder';
import { Camera, Mic, Plus, Video } from '@/components/icons';
import {
  PHOTOS_FULL_COPY,
  PHOTOS_LEFT_OUT_COPY,
  REQUEST_TOTAL_COPY,
  VIDEOS_FULL_COPY,
  VOICE_STOPPED_AT_LIMIT_COPY,
} from '@/components/job-media-picker/copy';
import { MediaRow } from '@/components/job-media-picker/MediaRow';
import { PhotoTile, tileStyles } from '@/components/job-media-picker/PhotoTile';
import { useMediaAdding } from '@/components/job-media-picker/useMediaAdding';
import { VideoChoices } from '@/components/job-media-picker/VideoChoices';
import { MediaButton } from '@/components/MediaButton';
import { VoiceNoteRecorder } from '@/components/VoiceNoteRecorder';
import type { MediaKind } from '@/constants/media-types';
import type { JobMediaUploads } from '@/hooks/useJobMediaUploads';
import type { RequestConfig } from '@/hooks/useRequestConfig';
import { obColors, obType } from '@/theme/original-blue';
import { spacing } from '@/theme/tokens';

export {
  PHOTOS_FULL_COPY,
  PHOTOS_LEFT_OUT_COPY,
  REQUEST_TOTAL_COPY,
  VIDEOS_FULL_COPY,
  VOICE_STOPPED_AT_LIMIT_COPY,
};

type JobMediaPickerProps = {
  /** The form's own queue (`useJobMediaUploads`). */
  uploads: JobMediaUploads;
  limits: RequestConfig['jobMedia'];
  /** The form is being sent: nothing can be added, but items can still be tried again or removed. */
  disabled?: boolean;
  /** Frames a section as the form frames its others. */
  renderSection?: (kind: MediaKind, content: ReactNode) => ReactElement;
};

/** Where a customer adds the photos, the video and the voice note that show the job. */
export function JobMediaPicker({
  uploads,
  limits,
  disabled = false,
  renderSection = PlainSection,
}: JobMediaPickerProps) {
  const adding = useMediaAdding({ uploads, limits, disabled });
  const { notice, photoRoom, videoRoom } = adding;
  const { items, isPreparing } = uploads;
  const photos = items.filter(({ kind }) => kind === 'photo');
  const videos = items.filter(({ kind }) => kind === 'video');
  const voice = items.find(({ kind }) => kind === 'voice');
  const isOnlyVideo = limits.maxVideos <= 1;
  const off = { disabled: disabled || isPreparing, busy: isPreparing };
  const storageWarning = items.find(({ status, error }) => status === 'staged' && error)?.error;

  const noticeLine = notice ? (
    <Text
      accessibilityLiveRegion="polite"
      style={[styles.line, !notice.info && styles.problem]}
      testID={`media-notice-${notice.kind}`}
    >
      {notice.text}
    </Text>
  ) : null;
  const sections: [MediaKind, ReactNode][] = [];

  if (limits.maxPhotos > 0) {
    sections.push([
      'photo',
      <>
        <View style={tileStyles.grid}>
          {photos.map((item, index) => (
            <PhotoTile key={item.localId} item={item} uploads={uploads} number={index + 1} />
          ))}
          {photoRoom > 0 ? (
            <AddPhotoTile {...off} onPress={() => adding.addPhotos('library')} />
          ) : null}
        </View>
        {photoRoom > 0 ? (
          <MediaButton
            accessibilityLabel="Take a job photo with the camera"
            {...off}
            icon={Camera}
            onPress={() => adding.addPhotos('camera')}
            title="Take a photo"
          />
        ) : (
          <Text style={styles.line} testID="media-photos-full">
            {PHOTOS_FULL_COPY}
          </Text>
        )}
      </>,
    ]);
  }

  if (limits.maxVideos > 0) {
    sections.push([
      'video',
      <>
        {videos.map((item, index) => (
          <MediaRow
            key={item.localId}
            icon={Video}
            item={item}
            uploads={uploads}
            noun={isOnlyVideo ? 'the job video' : `job video ${index + 1}`}
            title={isOnlyVideo ? 'Video' : `Video ${index + 1}`}
            spokenTitle={isOnlyVideo ? 'Job video' : `Job video ${index + 1}`}
          />
        ))}
        {videoRoom === 0 ? (
          <Text style={styles.line} testID="media-videos-full">
            {VIDEOS_FULL_COPY}
          </Text>
        ) : adding.isChoosingVideo ? (
          <VideoChoices
            {...off}
            onRecord={adding.recordVideo}
            onChoose={adding.chooseVideo}
            onClose={adding.closeVideoChoices}
          />
        ) : (
          <MediaButton
            accessibilityLabel="Add a job video"
            {...off}
            icon={Video}
            onPress={adding.openVideoChoices}
            title="Add video"
          />
        )}
      </>,
    ]);
  }

  sections.push([
    'voice',
    voice ? (
      <MediaRow
        icon={Mic}
        item={voice}
        uploads={uploads}
        noun="the voice note"
        title="Voice note"
      />
    ) : (
      <VoiceNoteRecorder
        beginCapture={uploads.beginPreparation}
        disabled={off.disabled}
        maxSeconds={adding.voiceMaxSeconds}
        onRecorded={adding.takeVoiceNote}
        showLimit={false}
        tone="originalBlue"
      />
    ),
  ]);

  return (
    <View style={styles.sections}>
      {adding.capture ? (
        <AndroidVideoRecorder
          limits={adding.pickLimits}
          onCancel={adding.closeVideoRecorder}
          onRecorded={adding.takeRecordedVideo}
          preparation={adding.capture}
        />
      ) : null}
      {sections.map(([kind, content]) => (
        <Fragment key={kind}>
          {renderSection(
            kind,
            <View style={styles.section}>
              {content}
              {notice?.kind === kind ? noticeLine : null}
            </View>,
          )}
        </Fragment>
      ))}
      {storageWarning ? (
        <Text style={[styles.line, styles.warning]} testID="media-storage-warning">
          {storageWarning}
        </Text>
      ) : null}
      {notice && !sections.some(([kind]) => kind === notice.kind) ? noticeLine : null}
    </View>
  );
}

export default JobMediaPicker;

const TITLES: Readonly<Record<MediaKind, string>> = {
  photo: 'Photos',
  video: 'Video',
  voice: 'Voice note',
};

const PlainSection = (kind: MediaKind, content: ReactNode) => (
  <View style={styles.section}>
    <Text accessibilityRole="header" style={styles.title}>
      {TITLES[kind]}
    </Text>
    {content}
  </View>
);

type AddPhotoTileProps = { disabled: boolean; busy: boolean; onPress: () => void };

function AddPhotoTile({ disabled, busy, onPress }: AddPhotoTileProps) {
  return (
    <View style={tileStyles.cell}>
      <Pressable
        accessibilityLabel="Add a job photo"
        accessibilityRole="button"
        aria-busy={busy}
        aria-disabled={disabled}
        disabled={disabled}
        onPress={onPress}
        style={({ pressed }) => [
          tileStyles.square,
          styles.addTile,
          (pressed || disabled) && styles.faint,
        ]}
        testID="media-add-photo"
      >
        {busy ? (
          <ActivityIndicator color={obColors.action} size="small" />
        ) : (
          <View aria-hidden>
            <Plus color={obColors.action} size={24} />
          </View>
        )}
        <Text style={styles.addTitle}>Add photo</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  sections: { gap: spacing.lg },
  section: { gap: spacing.md },
  title: { ...obType.title, color: obColors.ink },
  line: { ...obType.meta, color: obColors.inkBody },
  problem: { color: obColors.danger },
  warning: { color: obColors.oatInk },
  addTile: {
    alignItems: 'center',
    backgroundColor: obColors.soft,
    borderColor: obColors.action,
    borderStyle: 'dashed',
    borderWidth: 1,
    gap: spacing.xs,
    justifyContent: 'center',
    padding: spacing.xs,
  },
  addTitle: { ...obType.label, color: obColors.action, textAlign: 'center' },
  faint: { opacity: 0.5 },
});
