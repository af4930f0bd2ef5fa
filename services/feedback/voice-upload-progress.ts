import { hasPendingWork, type VoiceRecording } from '@/services/feedback/voice-recording';

/** How far a recording has come on its way to the service, for the person who made it. */
export type VoiceUploadProgress = {
  /** "unconfirmed": nothing failed, but the phone can't prove that all of it arrived. */
  outcome: 'acknowledged' | 'pending' | 'incomplete' | 'unconfirmed' | 'deleted' | 'unavailable';
  /** Something still waits to be sent. */
  pending: boolean;
  /** Whether the phone could save the state of the queue. */
  storage: 'durable' | 'failed';
  waitingForNetwork: boolean;
  /** Parts and screenshots; those that are done were sent or given up. */
  itemsTotal: number;
  itemsDone: number;
  partsRefused: number;
  partsLost: number;
  /** Counted from 1, as people do. */
  missingPartNumbers: number[];
  screenshotsRefused: number;
  screenshotsLost: number;
  eventsMissing: number;
  interactionsMissing: number;
  finishMissing: boolean;
};

type Queue = Pick<VoiceUploadProgress, 'storage' | 'waitingForNetwork'>;

/** The progress of a recording, or of one that the queue doesn't hold (any more). */
export function voiceUploadProgress(
  recording: VoiceRecording | undefined,
  queue: Queue,
): VoiceUploadProgress {
  const { parts = [], screenshots = [], events = [], interactions = [] } = recording ?? {};
  const isExpired = recording?.terminal === 'expired';
  const count = (items: readonly Item[], ...outcomes: Item['outcome'][]) =>
    items.filter(({ outcome }) => outcomes.includes(outcome)).length;
  // What waited when the recording grew too old will never be sent.
  const lost = isExpired ? (['lost', undefined] as const) : (['lost'] as const);

  const pending = recording !== undefined && hasPendingWork(recording);
  const items = recording?.terminal ? [] : [...parts, ...screenshots];
  const progress = {
    pending,
    storage: queue.storage,
    waitingForNetwork: pending && queue.waitingForNetwork,
    itemsTotal: items.length,
    itemsDone: items.length - count(items, undefined),
    partsRefused: count(parts, 'refused'),
    partsLost: count(parts, ...lost),
    missingPartNumbers: parts
      .filter((part) => count([part], 'refused', ...lost) > 0)
      .map(({ index }) => index + 1),
    screenshotsRefused: count(screenshots, 'refused'),
    screenshotsLost: count(screenshots, ...lost),
    eventsMissing: count(events, 'refused', ...lost),
    interactionsMissing: count(interactions, 'refused', ...lost),
    finishMissing: isExpired || recording?.finishOutcome === 'refused',
  };
  return { ...progress, outcome: outcomeOf(recording, progress) };
}

type Item = { outcome?: 'acknowledged' | 'refused' | 'lost' };

function outcomeOf(
  recording: VoiceRecording | undefined,
  progress: Omit<VoiceUploadProgress, 'outcome'>,
): VoiceUploadProgress['outcome'] {
  if (!recording) return 'unconfirmed';
  const { terminal, finish, finishOutcome, unverified } = recording;
  if (terminal === 'deleted' || terminal === 'unavailable') return terminal;
  const isMissingSomething =
    progress.finishMissing ||
    progress.partsRefused +
      progress.partsLost +
      progress.screenshotsRefused +
      progress.screenshotsLost +
      progress.eventsMissing +
      progress.interactionsMissing >
      0;
  if (isMissingSomething) return 'incomplete';
  if (progress.pending) return 'pending';
  if (finish && !isWhole(recording)) return 'incomplete';
  return finishOutcome === 'acknowledged' && !unverified ? 'acknowledged' : 'unconfirmed';
}

/** The parts and screenshots are those that the finish has announced. */
function isWhole({ finish, parts, screenshots }: VoiceRecording): boolean {
  return (
    finish !== null &&
    finish.partCount === parts.length &&
    parts.every(({ index }, place) => index === place) &&
    finish.durationMs === parts.reduce((sum, { durationMs }) => sum + durationMs, 0) &&
    (finish.screenshotCount ?? screenshots.length) === screenshots.length
  );
}
