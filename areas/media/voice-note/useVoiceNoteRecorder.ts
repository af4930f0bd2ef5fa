import type { RecordedVoiceNote } from '@/areas/media/picked-voice-note';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';

import {
  endForVoiceFeedback,
  isVoiceFeedbackRecordingOpen,
  VOICE_FEEDBACK_BUSY_COPY,
} from '@/areas/feedback/voice-feedback-recording-open';
import { hushForRecording } from '@/areas/media/voice-note/one-voice';
import { useIsInFront } from '@/hooks/useIsInFront';
import { useIsMounted } from '@/hooks/useIsMounted';
import { useScreenAwake } from '@/hooks/useScreenAwake';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { openRecorder, requestMicrophonePermission, type AudioRecorder } from '@/platform/audio';
import { deleteFile } from '@/platform/files';
import { resolveMime } from '@/services/media/media-mime';
import type { MediaSource } from '@/services/media/media-types';
import type { MediaPreparation } from '@/services/media/media-upload-queue';
import {
  changeCaptureAudioMode,
  discardRecording,
  findRecordedSound,
  isPermissionError,
  VOICE_RECORDING_OPTIONS,
  type RecordedSound,
} from '@/services/media/voice-capture';

const VOICE_DENIED_COPY_NATIVE =
  'Voice notes need microphone access. Allow the microphone for Dalvenora in your phone settings, then try again.';
const VOICE_ERROR_COPY = 'The voice note could not be recorded. Try again.';

const POLL_MS = 250;

type VoiceRecorderState = 'idle' | 'starting' | 'recording' | 'stopping' | 'denied' | 'error';

type Options = {
  maxSeconds: number;
  onRecorded: (note: RecordedVoiceNote) => void;
  /** Takes a recording that another screen, another app or a call has ended; without it `onRecorded` does. */
  onInterrupted?: (note: RecordedVoiceNote) => void;
  /** Asks the host, once per recording, whether it has a hand free for it. */
  beginCapture?: () => MediaPreparation | null;
};

/** One press of the record button, with what it holds until it ends. */
type Attempt = {
  recorder: AudioRecorder | null;
  preparation: MediaPreparation | null;
  phase: 'starting' | 'recording' | 'stopping';
  startedAt: number;
  longestMs: number;
  wasSeenRecording: boolean;
};

type View = { state: VoiceRecorderState; message: string | null };

const IDLE: View = { state: 'idle', message: null };
const FAILED: View = { state: 'error', message: VOICE_ERROR_COPY };
const DENIED: View = { state: 'denied', message: VOICE_DENIED_COPY_NATIVE };

export function useVoiceNoteRecorder({
  maxSeconds,
  onRecorded,
  onInterrupted = onRecorded,
  beginCapture,
}: Options) {
  const maxMs = Math.max(1, Math.round(maxSeconds)) * 1000;
  const [view, setView] = useState<View>(IDLE);
  const [elapsedMs, setElapsedMs] = useState(0);
  const isMounted = useIsMounted();
  const isInFront = useIsInFront();
  const isFocused = useScreenFocused();
  const current = useRef<Attempt | null>(null);
  const hosts = useRef({ onRecorded, onInterrupted });
  useLayoutEffect(() => {
    hosts.current = { onRecorded, onInterrupted };
  });

  const isLive = (attempt: Attempt) =>
    current.current === attempt && (attempt.preparation?.isCurrent() ?? true);

  function end(attempt: Attempt, next: View): void {
    letGo(attempt);
    if (current.current !== attempt) return;
    current.current = null;
    setView(next);
    setElapsedMs(0);
  }

  useEffect(() => {
    return () => {
      const attempt = current.current;
      current.current = null;
      attempt?.preparation?.finish();
      // The other phases notice by themselves, after the step that they wait for.
      if (attempt?.phase === 'recording') discard(attempt);
    };
  }, []);

  /** Gives what to show instead when no recording came about. */
  async function open(attempt: Attempt): Promise<View | null> {
    const isWanted = () => isLive(attempt) && isInFront() && !isVoiceFeedbackRecordingOpen();
    try {
      const { granted } = await requestMicrophonePermission();
      if (isWanted() && !granted) return DENIED;
      if (isWanted()) await changeCaptureAudioMode(attempt, true);
      if (!isWanted()) return IDLE;
      attempt.recorder = openRecorder();
      await attempt.recorder.prepare(VOICE_RECORDING_OPTIONS);
      if (!isWanted()) return IDLE;
      attempt.startedAt = Date.now();
      attempt.recorder.record(maxMs / 1000);
      attempt.phase = 'recording';
      return null;
    } catch (error) {
      return isPermissionError(error) ? DENIED : FAILED;
    }
  }

  async function start(): Promise<void> {
    if (!isMounted() || current.current) return;
    if (isVoiceFeedbackRecordingOpen()) {
      setView({ state: 'error', message: VOICE_FEEDBACK_BUSY_COPY });
      return;
    }
    const preparation = beginCapture?.() ?? null;
    if (beginCapture && !preparation) return;
    hushForRecording();

    const attempt: Attempt = {
      recorder: null,
      preparation,
      phase: 'starting',
      startedAt: 0,
      longestMs: 0,
      wasSeenRecording: false,
    };
    current.current = attempt;
    setView({ state: 'starting', message: null });
    const failure = await open(attempt);
    if (failure) end(attempt, failure);
    else setView({ state: 'recording', message: null });
  }

  async function finish(attempt: Attempt, taker: keyof typeof hosts.current): Promise<void> {
    const { recorder, phase, longestMs, startedAt } = attempt;
    if (!recorder || phase !== 'recording' || !isLive(attempt)) return;
    attempt.phase = 'stopping';
    setView({ state: 'stopping', message: null });

    const lengthMs = recorder.status().durationMs || Math.max(longestMs, Date.now() - startedAt);
    const hasSound = await recorder.stop().catch(() => true);
    const sound = hasSound ? await findRecordedSound(recorder, () => isLive(attempt)) : null;
    const durationMs = Math.min(maxMs, Math.max(1, Math.round(lengthMs)));
    const note = sound && describe(sound, durationMs);

    const isWanted = isLive(attempt);
    if (note && isWanted) hosts.current[taker](note);
    else if (sound) deleteFile(sound.uri).catch(() => {});
    end(attempt, note || !isWanted ? IDLE : FAILED);
  }

  const follow = useEffectEvent(() => {
    const attempt = current.current;
    if (!attempt?.recorder || attempt.phase !== 'recording') return;
    const { isRecording, durationMs } = attempt.recorder.status();
    attempt.longestMs = Math.max(attempt.longestMs, durationMs);
    setElapsedMs(Math.min(maxMs, Math.max(durationMs, Date.now() - attempt.startedAt)));
    // It stops by itself at its longest length.
    if (attempt.wasSeenRecording && !isRecording) finish(attempt, 'onRecorded');
    else attempt.wasSeenRecording = isRecording;
  });

  async function stop(): Promise<void> {
    if (current.current) await finish(current.current, 'onRecorded');
  }

  // Nothing listens behind another screen or another app, and a phone call or a feedback recording takes the microphone
  // away: what was said until then is kept.
  const leaveFront = useEffectEvent(async () => {
    if (current.current) await finish(current.current, 'onInterrupted');
  });
  useEffect(() => {
    if (view.state !== 'recording') return undefined;
    if (!isFocused) void leaveFront();
    const timer = setInterval(follow, POLL_MS);
    const appState = AppState.addEventListener('change', (state) => {
      if (state !== 'active') void leaveFront();
    });
    const stopGivingWay = endForVoiceFeedback(() => leaveFront());
    return () => {
      clearInterval(timer);
      appState.remove();
      stopGivingWay();
    };
  }, [view.state, isFocused]);
  useScreenAwake('voice-note', view.state === 'recording');

  return { ...view, elapsedMs, maxMs, start, stop };
}

/** Gives back the microphone, the sound session and the host's hand. */
function letGo(attempt: Attempt): void {
  attempt.recorder?.release();
  changeCaptureAudioMode(attempt, false).catch(() => {});
  attempt.preparation?.finish();
}

async function discard(attempt: Attempt): Promise<void> {
  if (attempt.recorder) await discardRecording(attempt.recorder);
  letGo(attempt);
}

function describe(
  { uri, file, size }: RecordedSound,
  durationMs: number,
): RecordedVoiceNote | null {
  const mime = resolveMime('voice', file?.type, uri);
  const source: MediaSource = file ? { platform: 'web', blob: file } : { platform: 'native', uri };
  return mime ? { source, uri, mime, size, durationMs } : null;
}
