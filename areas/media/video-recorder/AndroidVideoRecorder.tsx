import { usePathname } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import {
  openVideoRecording,
  type RecordingPhase,
  type VideoRecording,
} from '@/areas/media/video-recorder/recording';
import { Button } from '@/components/Button';
import { Modal } from '@/components/Modal';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useScreenAwake } from '@/hooks/useScreenAwake';
import type { CameraFacility } from '@/platform/camera';
import { formatLimitDuration, formatMediaMegabytes } from '@/services/media/media-limits';
import type { PickedMedia } from '@/services/media/media-types';
import type { MediaPreparation } from '@/services/media/media-upload-queue';
import type { MediaPickLimits } from '@/services/media/picked-media';

type AndroidVideoRecorderProps = {
  /** What the host holds while this is shown. */
  preparation: MediaPreparation;
  limits: MediaPickLimits;
  /** Whether the host took the video; one that it didn't is deleted. */
  onRecorded: (video: PickedMedia) => boolean;
  onCancel: () => void;
};

const CAMERA_PHASES: readonly RecordingPhase[] = ['preview', 'ready', 'recording', 'stopping'];
const BUSY_PHASES: readonly RecordingPhase[] = ['permission', 'preview', 'stopping', 'checking'];
const STATUS: Partial<Record<RecordingPhase, string>> = {
  recording: 'Recording',
  stopping: 'Saving video',
  checking: 'Checking video',
};

/** Records a video for a request over the whole screen, within the request's length and size. */
export function AndroidVideoRecorder(props: AndroidVideoRecorderProps) {
  const { preparation, limits } = props;
  const insets = useSafeAreaInsets();
  const pathname = usePathname();
  const [openedAt] = useState(pathname);
  const [{ phase, failure }, setView] = useState<{
    phase: RecordingPhase;
    failure: string | null;
  }>({ phase: 'permission', failure: null });
  const [camera, setCamera] = useState<CameraFacility | null>(null);
  const recording = useRef<VideoRecording | null>(null);

  const latest = useEffectEvent(() => props);
  useEffect(() => {
    const opened = openVideoRecording({
      preparation,
      getLimits: () => latest().limits,
      onRecorded: (video) => latest().onRecorded(video),
      onCancel: () => latest().onCancel(),
      onPhase: (next, text) => setView({ phase: next, failure: text }),
      onCamera: setCamera,
    });
    recording.current = opened;
    return opened.close;
  }, [preparation]);
  useEffect(() => {
    if (pathname !== openedAt) recording.current?.cancel();
  }, [pathname, openedAt]);

  useScreenAwake('video-recorder', CAMERA_PHASES.includes(phase));

  const cancel = () => recording.current?.cancel();
  const length = formatLimitDuration(limits.videoMaxSeconds);
  const size = formatMediaMegabytes(limits.videoMaxBytes);
  const status = failure ?? STATUS[phase];
  const isRecording = phase === 'recording';
  const canPress = isRecording || phase === 'ready';
  return (
    <Modal
      animationType="slide"
      navigationBarTranslucent
      onRequestClose={cancel}
      statusBarTranslucent
      visible
    >
      <View
        style={[
          styles.screen,
          { paddingTop: insets.top + spacing.base, paddingBottom: insets.bottom + spacing.base },
        ]}
      >
        <Text accessibilityRole="header" style={styles.title}>
          Record a video
        </Text>
        <Text style={styles.caption}>{`Up to ${length} and ${size}`}</Text>
        <View style={styles.preview}>
          {camera && CAMERA_PHASES.includes(phase) ? (
            <camera.CameraPreview
              ref={(handle) => recording.current?.setCamera(handle)}
              onError={() => recording.current?.cameraFailed()}
              onReady={() => recording.current?.cameraReady()}
              style={StyleSheet.absoluteFill}
            />
          ) : null}
        </View>
        <ActivityIndicator animating={BUSY_PHASES.includes(phase)} color={obColors.action} />
        <Text
          accessibilityLiveRegion="polite"
          style={[styles.status, failure !== null && styles.failure]}
        >
          {status}
        </Text>
        <Button
          accessibilityLabel={isRecording ? 'Stop video recording' : 'Start video recording'}
          appearance="original-blue"
          disabled={!canPress}
          onPress={() => (isRecording ? recording.current?.stop() : recording.current?.record())}
          style={canPress ? undefined : styles.off}
          textStyle={styles.mainTitle}
          title={isRecording ? 'Stop' : 'Start'}
          variant={isRecording ? 'destructive' : 'primary'}
        />
        <Button
          accessibilityLabel="Cancel video recording"
          appearance="original-blue"
          onPress={cancel}
          title="Cancel"
          variant="ghost"
        />
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  screen: {
    backgroundColor: obColors.surface,
    flex: 1,
    gap: spacing.sm,
    paddingHorizontal: obSize.gutter,
  },
  title: { ...obType.titleLarge, color: obColors.ink },
  caption: { ...obType.body, color: obColors.inkBody },
  preview: {
    backgroundColor: obColors.ink,
    borderRadius: obRadius.card,
    flex: 1,
    marginVertical: spacing.sm,
    minHeight: 180,
    overflow: 'hidden',
  },
  status: { ...obType.bodyStrong, color: obColors.ink, minHeight: 22, textAlign: 'center' },
  failure: { color: obColors.danger },
  mainTitle: { color: obColors.headerInk },
  off: { backgroundColor: obColors.action, opacity: 0.5 },
});
