export type RecordingSettings = {
  sampleRate: number;
  numberOfChannels: number;
  /** Bits per second. */
  bitRate: number;
  /** Measures the input level while recording. */
  isMeteringEnabled?: boolean;
};

export type RecorderStatus = {
  isRecording: boolean;
  durationMs: number;
  /** Decibels relative to full scale, at most 0; null without metering. */
  levelDb: number | null;
};

export type Recording = {
  uri: string;
  /** The bytes themselves, where a browser holds them. */
  file?: Blob;
};

export type AudioRecorder = {
  /** Takes the microphone. Once before each recording. */
  prepare: (settings: RecordingSettings) => Promise<void>;
  /** Begins, and ends by itself after this time. */
  record: (maxSeconds: number) => void;
  status: () => RecorderStatus;
  /** False when it heard nothing, and there will be no file. */
  stop: () => Promise<boolean>;
  /** What the last `record` wrote; null while there is nothing. */
  recording: () => Recording | null;
  /** Gives back the microphone, also in the middle of a recording. */
  release: () => void;
};

export type SoundStatus = {
  playing: boolean;
  /** Seconds; 0 while unknown. */
  duration: number;
  currentTime: number;
  /** The sound could not be loaded or played. Stays until the player gets another link. */
  failed: boolean;
};

export type SoundPlayer = {
  play: () => void | Promise<void>;
  pause: () => void;
  seekTo: (seconds: number) => Promise<void>;
  /** Puts another link in place of the one being played. */
  replace: (uri: string) => void;
};
