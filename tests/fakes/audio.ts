import { act } from '@testing-library/react-native';
import { useSyncExternalStore } from 'react';

import type {
  AudioRecorder,
  RecorderStatus,
  Recording,
  RecordingSettings,
  SoundPlayer,
  SoundStatus,
} from '../../platform/audio.types';
import { phoneFiles } from './files';

export type {
  AudioRecorder,
  RecorderStatus,
  Recording,
  RecordingSettings,
  SoundPlayer,
  SoundStatus,
};

const STANDARD = {
  allowed: true as boolean | Promise<boolean>,
  canAskAgain: true,
  /** Fails when a recorder takes the microphone. */
  failure: null as Error | null,
  /** Some phones name the file of a recording only after a moment. */
  fileAfterMs: 0,
  writesNothing: false,
  /** Some phones can't record at a lower rate. */
  lowestSampleRate: 0,
  levelDb: -20,
};

export const phoneMicrophone = { ...STANDARD };

/** What the microphone did in this test. */
export const recordings: { settings: RecordingSettings; maxSeconds: number }[] = [];
const open = new Set<AudioRecorder>();
export const microphonesInUse = (): number => open.size;
export const soundSession = { isRecording: false };

afterEach(() => {
  Object.assign(phoneMicrophone, STANDARD);
  recordings.length = 0;
  open.clear();
  soundSession.isRecording = false;
  sound = null;
});

export const HIGH_QUALITY_RECORDING: RecordingSettings = {
  sampleRate: 44100,
  numberOfChannels: 2,
  bitRate: 128000,
};

export async function requestMicrophonePermission(): Promise<{
  granted: boolean;
  canAskAgain: boolean;
}> {
  return { granted: await phoneMicrophone.allowed, canAskAgain: phoneMicrophone.canAskAgain };
}

export async function setRecordingMode(on: boolean): Promise<void> {
  soundSession.isRecording = on;
}

export function openRecorder(): AudioRecorder {
  let settings: RecordingSettings | null = null;
  let startedAt: number | null = null;
  let uri: string | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const end = () => {
    if (startedAt === null || !settings) return;
    clearTimeout(timer);
    const seconds = (Date.now() - startedAt) / 1000;
    const file = `file:///cache/Audio/recording-${recordings.length}.m4a`;
    const bytes = phoneMicrophone.writesNothing ? 0 : Math.ceil((seconds * settings.bitRate) / 8);
    phoneFiles.set(file, new Uint8Array(bytes));
    startedAt = null;
    if (phoneMicrophone.fileAfterMs === 0) uri = file;
    else setTimeout(() => (uri = file), phoneMicrophone.fileAfterMs);
  };
  const recorder: AudioRecorder = {
    async prepare(next) {
      if (phoneMicrophone.failure) throw phoneMicrophone.failure;
      if (next.sampleRate < phoneMicrophone.lowestSampleRate) throw new Error('prepare failed');
      settings = next;
      open.add(recorder);
    },
    record(maxSeconds) {
      if (!settings) throw new Error('The recorder is not prepared.');
      recordings.push({ settings, maxSeconds });
      startedAt = Date.now();
      timer = setTimeout(end, maxSeconds * 1000);
    },
    status: () => ({
      isRecording: startedAt !== null,
      durationMs: startedAt === null ? 0 : Date.now() - startedAt,
      levelDb: startedAt !== null && settings?.isMeteringEnabled ? phoneMicrophone.levelDb : null,
    }),
    async stop() {
      const hasHeard = startedAt !== Date.now();
      end();
      return hasHeard;
    },
    recording: () => (uri ? { uri } : null),
    release() {
      end();
      open.delete(recorder);
    },
  };
  return recorder;
}

const SILENT: SoundStatus = { playing: false, duration: 0, currentTime: 0, failed: false };

type ShownSound = { player: jest.Mocked<SoundPlayer>; status: SoundStatus };
let sound: ShownSound | null = null;
const listeners = new Set<() => void>();

/** The player on the screen; there is one at a time. */
export function shownSound(): ShownSound {
  if (!sound) throw new Error('No sound player was shown.');
  return sound;
}

/** The player reports something. A failed one plays nothing until it gets another link. */
export function changeSound(changes: Partial<SoundStatus>): void {
  const shown = shownSound();
  shown.status = { ...shown.status, ...changes };
  act(() => listeners.forEach((listener) => listener()));
}

function openSound(): ShownSound {
  const play = () => {
    if (!shownSound().status.failed) changeSound({ playing: true });
  };
  return {
    player: {
      play: jest.fn(play),
      pause: jest.fn(() => changeSound({ playing: false })),
      seekTo: jest.fn(async (currentTime: number) => changeSound({ currentTime })),
      replace: jest.fn((_uri: string) => changeSound(SILENT)),
    },
    status: SILENT,
  };
}

function listen(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export function useSound(_uri: string | null): { player: SoundPlayer; status: SoundStatus } {
  sound ??= openSound();
  const status = useSyncExternalStore(listen, () => shownSound().status);
  return { player: sound.player, status };
}
