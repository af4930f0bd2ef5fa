/** From the press on "Record" to a microphone that records, and every reason why it doesn't come to that. */
import { AccessibilityInfo, AppState } from 'react-native';

import {
  ActiveRecording,
  EMPTY_FINISH,
  type EndedRecording,
} from '@/areas/feedback/host/active-recording';
import {
  VOICE_DAILY_USED_COPY,
  VOICE_SERVER_FULL_START_COPY,
  VOICE_START_FAILED_COPY,
  VOICE_START_LEFT_APP_COPY,
} from '@/areas/feedback/host/host-words';
import { limitsOf } from '@/areas/feedback/host/recording-limits';
import type { ShownRecording } from '@/areas/feedback/host/shown-recording';
import { VOICE_FEEDBACK_RECORDER_ERROR_COPY } from '@/areas/feedback/recording/voice-feedback-recorder';
import { openVoicePartRecorder } from '@/areas/feedback/recording/voice-part-recorder';
import { startVoiceRecording, voiceApiError } from '@/services/feedback/voice-feedback.service';
import type { VoiceFeedbackUploader } from '@/services/feedback/voice-feedback-upload.service';
import type {
  VoiceFeedbackStatus,
  VoiceRecordingRequest,
} from '@/services/feedback/voice-feedback.types';
import { sendUnderId } from '@/services/http/send-once';
import { uuidV4 } from '@/utils/uuid-v4';

export type StartWish = {
  accountId: string;
  uploader: VoiceFeedbackUploader | null;
  shown: ShownRecording;
  readStatus: () => Promise<VoiceFeedbackStatus | null>;
  request: Omit<VoiceRecordingRequest, 'clientRecordingId' | 'consentVersion'>;
  /** False once the tester has closed the sheet, or isn't signed in any more. */
  isWanted: () => boolean;
  /** The service has the recording; its first screen can be noted. */
  onOpen: (recording: ActiveRecording) => void;
  /** It isn't open any more. Null when there is nothing to say about it. */
  onClose: (ended: EndedRecording | null) => void;
};

export type StartResult =
  | { is: 'recording' }
  | { is: 'without consent' }
  | { is: 'switched off' }
  | { is: 'refused'; message: string; microphoneHelp?: 'settings' }
  /** Nobody waits for it any more. */
  | { is: 'given up' };

const refused = (message: string): StartResult => ({ is: 'refused', message });

export async function startRecording(wish: StartWish): Promise<StartResult> {
  const watch = watchForeground();
  return start(wish, watch).finally(watch.stop);
}

async function start(wish: StartWish, watch: ForegroundWatch): Promise<StartResult> {
  const status = await wish.readStatus();
  const tooLate = reasonToStop(wish, watch);
  if (tooLate) return tooLate;
  if (!status?.enabled) return { is: 'switched off' };
  if (!status.consented) return { is: 'without consent' };
  if (status.remainingSecondsToday < 1) return refused(VOICE_DAILY_USED_COPY);

  const { shown, uploader } = wish;
  if (!uploader) return refused(VOICE_START_FAILED_COPY);
  shown.clear('starting');
  const result = await startWith({ ...wish, status, uploader }, watch);
  // A recording that ended meanwhile has gone further already.
  if (shown.view.phase === 'starting') shown.clear('idle');
  return result;
}

type AllowedWish = StartWish & { status: VoiceFeedbackStatus; uploader: VoiceFeedbackUploader };

async function startWith(wish: AllowedWish, watch: ForegroundWatch): Promise<StartResult> {
  const { status, uploader, accountId, shown } = wish;
  let recording: ActiveRecording | null = null;
  const microphone = openVoicePartRecorder({
    partTargetMs: status.partTargetSeconds * 1000,
    partMaxMs: status.partMaxSeconds * 1000,
    onPart: (part) => recording?.addPart(part),
    onFailure: (notice) => recording?.breakOff(notice),
  });
  // The phone's own question sends the app out of the foreground.
  const readiness = await watch.pausedFor(microphone.prepare());
  if (!wish.isWanted()) return { is: 'given up' };
  if (!readiness.ok) {
    const microphoneHelp = readiness.reason === 'blocked' ? 'settings' : undefined;
    return { is: 'refused', message: readiness.message, microphoneHelp };
  }
  const screenReader = await AccessibilityInfo.isScreenReaderEnabled().catch(() => false);

  const request = {
    ...wish.request,
    clientRecordingId: uuidV4(),
    consentVersion: status.consentVersion,
  };
  const started = await sendUnderId(() => startVoiceRecording(request)).catch(refusalOf);
  const tooLate = reasonToStop(wish, watch);
  if ('is' in started) return tooLate ?? started;
  if (tooLate) {
    uploader.track(started.id);
    uploader.setFinish(started.id, EMPTY_FINISH);
    return tooLate;
  }

  recording = new ActiveRecording({
    recordingId: started.id,
    accountId,
    uploader,
    microphone,
    limits: limitsOf(status, started),
    status,
    screenReader,
    shown,
    onClose: wish.onClose,
  });
  wish.onOpen(recording);
  const isRunning = await recording.startMicrophone();
  if (recording.isEnding) return { is: 'given up' };
  const failure = isRunning ? null : refused(VOICE_FEEDBACK_RECORDER_ERROR_COPY);
  const reason = reasonToStop(wish, watch) ?? failure;
  if (reason) {
    await recording.abandon();
    return reason;
  }
  recording.run({ withTip: status.thinkAloudNudge === true });
  return { is: 'recording' };
}

/** Asked after every wait; null as long as the start may go on. */
function reasonToStop({ isWanted }: StartWish, watch: ForegroundWatch): StartResult | null {
  if (!isWanted()) return { is: 'given up' };
  return watch.hasLeft() ? refused(VOICE_START_LEFT_APP_COPY) : null;
}

function refusalOf(failure: unknown): StartResult {
  const { status, code } = voiceApiError(failure);
  if (status === 409 && code === 'consent_required') return { is: 'without consent' };
  if (status === 403) return { is: 'switched off' };
  if (status === 429) return refused(VOICE_DAILY_USED_COPY);
  if (status === 507) return refused(VOICE_SERVER_FULL_START_COPY);
  return refused(VOICE_START_FAILED_COPY);
}

type ForegroundWatch = ReturnType<typeof watchForeground>;

/** Nobody is recorded who has turned to another app. */
function watchForeground() {
  const isAway = () =>
    AppState.currentState === 'background' || AppState.currentState === 'inactive';
  let isPaused = false;
  let wasAway = false;
  const subscription = AppState.addEventListener('change', (state) => {
    if (state !== 'active' && !isPaused) wasAway = true;
  });
  return {
    hasLeft: () => wasAway || isAway(),
    async pausedFor<Result>(question: Promise<Result>): Promise<Result> {
      isPaused = true;
      const answer = await question;
      isPaused = false;
      return answer;
    },
    stop: () => subscription.remove(),
  };
}
