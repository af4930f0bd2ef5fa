import { type ReactElement, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { MediaRow } from '@/areas/media/job-media-picker/MediaRow';
import { PhotoSection } from '@/areas/media/job-media-picker/PhotoSection';
import { useMediaAdding } from '@/areas/media/job-media-picker/useMediaAdding';
import { VideoSection } from '@/areas/media/job-media-picker/VideoSection';
import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import { AndroidVideoRecorder } from '@/areas/media/video-recorder/AndroidVideoRecorder';
import { VoiceNoteRecorder } from '@/areas/media/VoiceNoteRecorder';
import { Mic } from '@/components/icons';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { RequestConfig } from '@/hooks/useRequestConfig';
import type { MediaKind } from '@/services/media/media-types';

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
  const { notice } = adding;
  const { items, isPreparing } = uploads;
  const state = { disabled: disabled || isPreparing, busy: isPreparing };
  const voice = items.find(({ kind }) => kind === 'voice');
  const storageWarning = items.find(({ status, error }) => status === 'staged' && error)?.error;
  const isShown = { photo: limits.maxPhotos > 0, video: limits.maxVideos > 0, voice: true };

  const noticeLine = notice ? (
    <Text
      accessibilityLiveRegion="polite"
      style={[styles.line, !notice.info && styles.problem]}
      testID={`media-notice-${notice.kind}`}
    >
      {notice.text}
    </Text>
  ) : null;
  const section = (kind: MediaKind, content: ReactNode) =>
    renderSection(
      kind,
      <View style={styles.section}>
        {content}
        {notice?.kind === kind ? noticeLine : null}
      </View>,
    );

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
      {isShown.photo
        ? section('photo', <PhotoSection adding={adding} state={state} uploads={uploads} />)
        : null}
      {isShown.video
        ? section(
            'video',
            <VideoSection
              adding={adding}
              isOnlyVideo={limits.maxVideos === 1}
              state={state}
              uploads={uploads}
            />,
          )
        : null}
      {section(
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
            beginCapture={() => uploads.beginPreparation(true)}
            disabled={state.disabled}
            maxSeconds={adding.voiceMaxSeconds}
            onRecorded={adding.takeVoiceNote}
            showLimit={false}
            tone="originalBlue"
          />
        ),
      )}
      {storageWarning ? (
        <Text style={[styles.line, styles.warning]} testID="media-storage-warning">
          {storageWarning}
        </Text>
      ) : null}
      {notice && !isShown[notice.kind] ? noticeLine : null}
    </View>
  );
}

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

const styles = StyleSheet.create({
  sections: { gap: spacing.lg },
  section: { gap: spacing.md },
  title: { ...obType.title, color: obColors.ink },
  line: { ...obType.meta, color: obColors.inkBody },
  problem: { color: obColors.danger },
  warning: { color: obColors.oatInk },
});
