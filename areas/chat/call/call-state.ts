import type { ObTagTone } from '@/components/ObStatusTag';
import type { CallRecord } from '@/services/chat/calls.service';
import { ApiError } from '@/services/http/api-client.service';

const GONE = [403, 404, 410];

/** A call that could be read once is lost only when the service says so, not with the connection. */
const isTerminalCallError = (error: unknown, wasRead: boolean): boolean =>
  !wasRead || (error instanceof ApiError && GONE.includes(error.status));

export const isOverStatus = (status: CallRecord['status']): boolean =>
  status !== 'ringing' && status !== 'active';

/** What is known of a call: the last record, and why the last read failed, if it did. */
type KnownCall = { call: CallRecord | undefined; failure: unknown; isIncoming: boolean };

export type CallStage = 'calling' | 'called' | 'connected' | 'ended' | 'unavailable';

export function callStage({ call, failure, isIncoming }: KnownCall): CallStage {
  if (call && isOverStatus(call.status)) return 'ended';
  if (failure && isTerminalCallError(failure, call !== undefined)) return 'unavailable';
  if (call?.status === 'active') return 'connected';
  return isIncoming || call?.youAre === 'callee' ? 'called' : 'calling';
}

export const isOver = (stage: CallStage): boolean => stage === 'ended' || stage === 'unavailable';

/** The time of a connected call comes behind its word. */
export const STAGE_TAGS: Readonly<Record<CallStage, { label: string; tone: ObTagTone }>> = {
  calling: { label: 'Ringing...', tone: 'soft' },
  called: { label: 'Incoming call', tone: 'soft' },
  connected: { label: 'Connected', tone: 'sage' },
  ended: { label: 'Call ended', tone: 'neutral' },
  unavailable: { label: 'Call unavailable', tone: 'neutral' },
};
