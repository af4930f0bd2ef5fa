import {
  AudioModule,
  createAudioPlayer,
  RecordingPresets,
  requestRecordingPermissionsAsync,
  setAudioModeAsync,
  type AudioPlayer as NativePlayer,
  type AudioRecorder as NativeRecorder,
  type AudioStatus,
  type RecordingOptions,
} from 'expo-audio';
import { useEffect, useState, type Dispatch, type SetStateAction } from 'react';

import type { AudioRecorder, RecordingSettings, SoundPlayer, SoundStatus } from './audio.types';
import { deleteFile } from './files';

export type {
  AudioRecorder,
  RecorderStatus,
  Recording,
  RecordingSettings,
  SoundPlayer,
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
  // Android takes what is left out for a "no": a phone set to vibrate would play nothing from then on.
  await setAudioModeAsync({ allowsRecording: on, playsInSilentMode: true });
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
      if (!recorder) return false;
      const { uri } = recorder;
      const ended: unknown = await recorder.stop();
      // Stopped before it heard anything, it names no file, and what lies there can't be played.
      const isEmpty = typeof ended === 'object' && ended !== null && !('url' in ended);
      if (isEmpty && uri) await deleteFile(uri);
      return !isEmpty;
    },
    recording: () => (recorder?.uri ? { uri: recorder.uri } : null),
    release,
  };
}

const SILENT: SoundStatus = { playing: false, duration: 0, currentTime: 0, failed: false };

/**
 * One player for as long as the component is shown. The phone opens it, and loads the sound, at the first `play`: a page
 * may show many.
 */
export function useSound(uri: string | null): { player: SoundPlayer; status: SoundStatus } {
  const [status, setStatus] = useState(SILENT);
  const [{ player, release }] = useState(() => openSound(uri, setStatus));
  useEffect(() => release, [release]);
  return { player, status };
}

function openSound(firstUri: string | null, tell: Dispatch<SetStateAction<SoundStatus>>) {
  let uri = firstUri;
  let native: NativePlayer | null = null;
  /** Also while the sound is still loading, when the phone says that nothing plays. */
  let isWanted = false;

  const want = (wanted: boolean) => {
    isWanted = wanted;
    tell((status) => ({ ...status, playing: wanted }));
  };
  const hear = ({ playing, isLoaded, duration, currentTime, error }: AudioStatus) => {
    if (playing) isWanted = true;
    else if (isLoaded || error) isWanted = false;
    // Android tells of a failure once and is merely idle from then on: only another source can be played.
    tell(({ failed }) => ({
      playing: isWanted,
      duration,
      currentTime,
      failed: failed || Boolean(error),
    }));
  };
  const player: SoundPlayer = {
    play() {
      if (!native) {
        native = createAudioPlayer(uri);
        native.addListener('playbackStatusUpdate', hear);
      }
      want(true);
      native.play();
    },
    pause() {
      want(false);
      native?.pause();
    },
    seekTo: async (seconds) => native?.seekTo(seconds),
    replace(next) {
      uri = next;
      tell(SILENT);
      native?.replace(next);
    },
  };
  const release = () => {
    native?.remove();
    native?.release();
    native = null;
  };
  return { player, release };
}
