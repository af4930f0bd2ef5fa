import {
  AudioModule,
  RecordingPresets,
  requestRecordingPermissionsAsync,
  setAudioModeAsync,
  useAudioPlayer,
  useAudioPlayerStatus,
  type AudioRecorder as NativeRecorder,
  type RecordingOptions,
} from 'expo-audio';
import { useEffect, useMemo, useState } from 'react';

import type { AudioRecorder, RecordingSettings, SoundPlayer, SoundStatus } from './audio.types';
import { deleteFile } from './files';

export type {
  AudioRecorder,
  RecorderStatus,
  Recording,
  RecordingSettings,
  SoundPlayer,
  SoundStatus,
} from './audio.types';

const PRESET = RecordingPresets.HIGH_QUALITY as RecordingOptions;

/** AAC sound in an ".m4a" file. */
export const HIGH_QUALITY_RECORDING: RecordingSettings = {
  sampleRate: PRESET.sampleRate,
  numberOfChannels: PRESET.numberOfChannels,
  bitRate: PRESET.bitRate,
};

export async function requestMicrophonePermission(): Promise<{
  granted: boolean;
  /** False once only the phone's settings can change the answer. */
  canAskAgain: boolean;
}> {
  const { granted, canAskAgain } = await requestRecordingPermissionsAsync();
  return { granted, canAskAgain };
}

/** Whether the app's sound session is one that records. */
export async function setRecordingMode(on: boolean): Promise<void> {
  await setAudioModeAsync(
    on ? { allowsRecording: true, playsInSilentMode: true } : { allowsRecording: false },
  );
}

export function openRecorder(): AudioRecorder {
  let recorder: NativeRecorder | null = null;
  const release = () => {
    recorder?.release();
    recorder = null;
  };
  return {
    async prepare(settings) {
      release();
      // It measures the level only if it is told so here; told later, it doesn't listen.
      // eslint-disable-next-line import/namespace -- the rule takes the native module for a namespace
      recorder = new AudioModule.AudioRecorder({
        extension: PRESET.extension,
        ...PRESET.android,
        ...settings,
      });
      await recorder.prepareToRecordAsync();
    },
    record(maxSeconds) {
      if (!recorder) throw new Error('The recorder is not prepared.');
      recorder.record({ forDuration: maxSeconds });
    },
    status() {
      const status = recorder?.getStatus();
      return {
        isRecording: status?.isRecording ?? false,
        durationMs: status?.durationMillis ?? 0,
        levelDb: status?.metering ?? null,
      };
    },
    async stop() {
      if (!recorder) return;
      const { uri } = recorder;
      const ended: unknown = await recorder.stop();
      // Stopped before it heard anything, it names no file, and what lies there can't be played.
      const isEmpty = typeof ended === 'object' && ended !== null && !('url' in ended);
      if (isEmpty && uri) await deleteFile(uri);
    },
    recording: () => (recorder?.uri ? { uri: recorder.uri } : null),
    release,
  };
}

/** One player for as long as the component is shown; it starts with the first link that it is given. */
export function useSound(uri: string | null): { player: SoundPlayer; status: SoundStatus } {
  const [firstUri] = useState(uri);
  const player = useAudioPlayer(firstUri);
  const { playing, duration, currentTime } = useAudioPlayerStatus(player);

  // Android tells of a failure once and is merely idle from then on: only another source can be played.
  const [failed, setFailed] = useState(false);
  useEffect(() => {
    const listening = player.addListener('playbackStatusUpdate', ({ error }) => {
      if (error) setFailed(true);
    });
    return () => listening.remove();
  }, [player]);

  const controls = useMemo(
    (): SoundPlayer => ({
      play: () => player.play(),
      pause: () => player.pause(),
      seekTo: (seconds) => player.seekTo(seconds),
      replace: (next) => {
        setFailed(false);
        player.replace(next);
      },
    }),
    [player],
  );
  return { player: controls, status: { playing, duration, currentTime, failed } };
}
