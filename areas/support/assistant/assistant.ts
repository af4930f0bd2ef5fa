import { createStore } from 'zustand';

import {
  EMERGENCY_LINE,
  HELP_MESSAGE_MAX_LENGTH,
  HELP_QUESTION_MIN_LENGTH,
  raisedTopic,
} from '@/areas/support/assistant/assistant-rules';
import { isRefusedForGood } from '@/services/http/lost-answer';
import { sendUnderId } from '@/services/http/send-once';
import { askSupport, handOffToSupport } from '@/services/support/support-chat.service';
import type {
  HelpAudience,
  HelpContext,
  HelpTopic,
  OpenedCase,
  SupportAnswer,
  SupportChatAnswer,
  SupportHandoffRequest,
  SupportTopic,
} from '@/services/support/support-chat.types';
import { uuidV4 } from '@/utils/uuid-v4';

export type Turn = {
  question: string;
  answer: SupportAnswer | null;
  /** Goes before the answer. */
  line: string | null;
  reason: SupportChatAnswer['handoffReason'];
};

export type AssistantState = {
  /** What stands in the question field. */
  text: string;
  turns: readonly Turn[];
  topic: HelpTopic | null;
  chosenTopic: SupportTopic | null;
  error: string;
  /** What is under way. After a hand-over it stays: the screen is about to go. */
  busy: 'answer' | 'handoff' | null;
  /** Nobody knows whether the last hand-over arrived. Until that is clear, nothing else can be sent. */
  isUnsure: boolean;
};

/** A person is asked for. A retry sends the same, so that the service opens one case. */
export type CallForPerson = {
  request: SupportHandoffRequest;
  /** Sent where the service has forgotten the conversation: its last question is all that a person would read then. */
  afresh: SupportHandoffRequest;
};

type AssistantOptions = {
  audience: HelpAudience;
  /** The side that questions are asked for, where it isn't the person's own. */
  askingAudience?: HelpAudience;
  context: HelpContext;
  topic: HelpTopic | null;
  text: string;
  /** Was left before anybody heard what became of it. The conversation begins with its words. */
  leftBehind?: { call: CallForPerson; isRefused: () => boolean };
};

/** The service knows the conversation no more: it was started again elsewhere, or the phone has sent the call twice. */
const isOldConversation = (failure: unknown): boolean =>
  isRefusedForGood(failure) && failure.status === 409;

const turnOf = (question: string, { answer, notice, handoffReason }: SupportChatAnswer): Turn => ({
  question,
  answer: answer ?? null,
  line: handoffReason === 'safety' ? EMERGENCY_LINE : notice || null,
  reason: handoffReason,
});

/** One conversation with the automated help. It is gone when its screen is. */
export function createAssistant(options: AssistantOptions) {
  const { audience, askingAudience, context } = options;
  let { leftBehind } = options;
  const store = createStore<AssistantState>(() => ({
    text: options.text,
    turns: [],
    topic: options.topic,
    chosenTopic: null,
    error: '',
    busy: null,
    isUnsure: false,
  }));
  const { getState, setState } = store;
  /** What the service knows this conversation by. */
  let token: string | null = null;
  /** The question whose answer is waited for. Once a person is asked for, nobody waits any more. */
  let waiting: { question: string } | null = null;
  /** Until its fate is known it is sent as it is. */
  let call: CallForPerson | null = null;

  const isFree = () => getState().busy === null && !getState().isUnsure;

  async function ask(text: string, isTyped = false): Promise<void> {
    const question = text.trim();
    if (!isFree() || question.length < HELP_QUESTION_MIN_LENGTH) return;
    const mine = (waiting = { question });
    setState({ busy: 'answer', error: '' });
    try {
      const answer = await askSupport(question, token, askingAudience).catch((failure) => {
        if (!token || !isOldConversation(failure) || waiting !== mine) throw failure;
        token = null;
        return askSupport(question, null, askingAudience);
      });
      if (waiting !== mine) return;
      waiting = null;
      token = answer.contextToken || token;
      setState((known) => ({
        busy: null,
        text: isTyped ? '' : known.text,
        topic: raisedTopic(known.topic, answer.handoffReason),
        turns: [...known.turns, turnOf(question, answer)],
      }));
    } catch (failure) {
      if (waiting !== mine) return;
      waiting = null;
      const isOld = isOldConversation(failure);
      if (isOld) token = null;
      setState((known) => ({
        busy: null,
        error: isOld
          ? 'This Help conversation was started again on another screen. Ask your question again.'
          : 'Automated help is unavailable. Try again or talk to a person.',
        text: known.text.trim() ? known.text : question,
        turns: isOld ? [] : known.turns,
      }));
    }
  }

  function newCall(): CallForPerson {
    const { text, topic, turns } = getState();
    const message = text.trim() || waiting?.question;
    const about = { ...context, topic: topic || undefined, audience };
    return {
      request: { ...about, requestId: uuidV4(), message, contextToken: token ?? undefined },
      afresh: { ...about, requestId: uuidV4(), message: message ?? turns.at(-1)?.question },
    };
  }

  /** The call that was left behind, while it is still what the person wants to say. */
  function sameAsBefore(): CallForPerson | null {
    const { text, topic, turns } = getState();
    if (!leftBehind || leftBehind.isRefused() || turns.length > 0) return null;
    const { message = '', topic: before } = leftBehind.call.afresh;
    return message === text.trim() && before === (topic || undefined) ? leftBehind.call : null;
  }

  /** What a person gets; null while one is being called already. */
  function beginHandOver(): CallForPerson | null {
    if (getState().busy === 'handoff') return null;
    call ??= sameAsBefore() ?? newCall();
    leftBehind = undefined;
    waiting = null;
    setState({ busy: 'handoff', error: '' });
    return call;
  }

  async function handOver({ request, afresh }: CallForPerson): Promise<OpenedCase> {
    try {
      return await sendUnderId(() => handOffToSupport(request));
    } catch (failure) {
      if (!request.contextToken || !isOldConversation(failure)) throw failure;
      token = null;
      return sendUnderId(() => handOffToSupport(afresh));
    }
  }

  /** Gives the words for it. */
  function failHandOver(failure: unknown, { request: { message = '' } }: CallForPerson): string {
    const isRefused = isRefusedForGood(failure);
    if (isRefused) call = null;
    const error = isRefused
      ? 'Support could not open this request. Check the related record and try again.'
      : 'We could not confirm the handoff. Try again to check the same request.';
    setState(({ text }) => ({
      busy: null,
      isUnsure: !isRefused,
      error,
      // The question that nobody waits for any more was only in the request.
      text: text.trim() ? text : message,
    }));
    return error;
  }

  /** False when it can't be chosen now. */
  function choose(topic: SupportTopic): boolean {
    if (!isFree()) return false;
    const wasSafety = getState().topic === 'safety';
    setState({ chosenTopic: topic, topic: wasSafety ? 'safety' : topic.topic || null });
    if (topic.action === 'ask' && topic.question) void ask(topic.question);
    return true;
  }

  return {
    audience,
    askingAudience,
    /** Words that were brought along may be longer than what is written here. They can be changed, and a person gets them all. */
    longestText: Math.max(HELP_MESSAGE_MAX_LENGTH, options.text.length),
    store,
    write: (text: string) => setState({ text }),
    complain: (error: string) => setState({ error }),
    ask: (question: string) => void ask(question),
    askTyped: () => void ask(getState().text, true),
    choose,
    beginHandOver,
    handOver,
    failHandOver,
  };
}
