import { useEffect, useState } from 'react';

import { linkBlob } from './blob-link';
import type {
  AudioRecorder,
  Recording,
  RecordingSettings,
  SoundPlayer,
  SoundStatus,
} from './audio.types';

export type {
  AudioRecorder,
  RecorderStatus,
  Recording,
  RecordingSettings,
  SoundPlayer,
} from './audio.types';

export const HIGH_QUALITY_RECORDING: RecordingSettings = {
  sampleRate: 44100,
  numberOfChannels: 2,
  bitRate: 128000,
};

const TYPE = 'audio/webm';

/** The browser asks when the microphone is first opened, so that is done here, for a moment. */
export async function requestMicrophonePermission(): Promise<{
  granted: boolean;
  canAskAgain: boolean;
}> {
  try {
    stopTracks(await navigator.mediaDevices.getUserMedia({ audio: true }));
    return { granted: true, canAskAgain: true };
  } catch (error) {
    if (error instanceof Error && error.name === 'NotAllowedError')
      return { granted: false, canAskAgain: false };
    throw error;
  }
}

export async function setRecordingMode(_on: boolean): Promise<void> {}

const stopTracks = (stream: MediaStream | undefined) =>
  stream?.getTracks().forEach((track) => track.stop());

export function openRecorder(): AudioRecorder {
  let recorder: MediaRecorder | null = null;
  let recording: Recording | null = null;
  let ended: Promise<void> = Promise.resolve();
  let startedAt = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let level: LevelMeter | null = null;

  const stop = async () => {
    clearTimeout(timer);
    if (recorder?.state === 'recording') recorder.stop();
    await ended;
    return recording !== null;
  };
  const release = () => {
    stop().catch(() => {});
    stopTracks(recorder?.stream);
    level?.close();
    level = null;
  };

  return {
    async prepare({ bitRate, isMeteringEnabled }) {
      release();
      const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
      recording = null;
      recorder = new MediaRecorder(stream, { mimeType: TYPE, audioBitsPerSecond: bitRate });
      if (isMeteringEnabled) level = measureLevel(stream);
    },
    record(maxSeconds) {
      const current = recorder;
      if (!current) throw new Error('The recorder is not prepared.');
      const pieces: Blob[] = [];
      ended = new Promise((resolve) => {
        current.ondataavailable = ({ data }) => void pieces.push(data);
        current.onstop = () => {
          const file = new Blob(pieces, { type: TYPE });
          recording = { uri: linkBlob(file, 'recording.webm'), file };
          stopTracks(current.stream);
          resolve();
        };
      });
      startedAt = Date.now();
      current.start();
      timer = setTimeout(stop, maxSeconds * 1000);
    },
    status() {
      const isRecording = recorder?.state === 'recording';
      return {
        isRecording,
        durationMs: isRecording ? Date.now() - startedAt : 0,
        levelDb: isRecording && level ? level.read() : null,
      };
    },
    stop,
    recording: () => recording,
    release,
  };
}

type LevelMeter = { read: () => number; close: () => void };

function measureLevel(stream: MediaStream): LevelMeter {
  const context = new AudioContext();
  const analyser = context.createAnalyser();
  context.createMediaStreamSource(stream).connect(analyser);
  const samples = new Float32Array(analyser.fftSize);
  return {
    read() {
      analyser.getFloatTimeDomainData(samples);
      const power = samples.reduce((sum, sample) => sum + sample * sample, 0) / samples.length;
      return power > 0 ? 10 * Math.log10(power) : -160;
    },
    close: () => void context.close(),
  };
}

const SILENT: SoundStatus = { playing: false, duration: 0, currentTime: 0, failed: false };
const EVENTS = ['play', 'pause', 'ended', 'timeupdate', 'durationchange', 'emptied', 'error'];

export function useSound(uri: string | null): { player: SoundPlayer; status: SoundStatus } {
  const [{ element, player }] = useState(() => openSound(uri));
  const [status, setStatus] = useState(SILENT);

  useEffect(() => {
    const read = () => {
      const { paused, ended, duration, currentTime, error } = element;
      const known = Number.isFinite(duration) ? duration : 0;
      setStatus({ playing: !paused && !ended, duration: known, currentTime, failed: !!error });
    };
    for (const event of EVENTS) element.addEventListener(event, read);
    return () => {
      for (const event of EVENTS) element.removeEventListener(event, read);
      element.pause();
    };
  }, [element]);

  return { player, status };
}

function openSound(uri: string | null) {
  const element = new Audio();
  // A page may show many sounds: each is loaded when it is played.
  element.preload = 'none';
  if (uri) element.src = uri;
  const player: SoundPlayer = {
    play: () => element.play(),
    pause: () => element.pause(),
    seekTo: async (seconds) => {
      element.currentTime = seconds;
    },
    replace: (next) => {
      element.src = next;
    },
  };
  return { element, player };
}
