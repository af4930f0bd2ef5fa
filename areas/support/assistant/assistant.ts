import { createStore } from 'zustand';

import {
  EMERGENCY_LINE,
  HELP_MESSAGE_MAX_LENGTH,
  HELP_QUESTION_MIN_LENGTH,
  raisedTopic,
} from '@/areas/support/assistant/assistant-rules';
import { ApiError } from '@/services/http/api-client.service';
import { isRefusedForGood } from '@/services/http/lost-answer';
import { handOver, newHandOver } from '@/services/support/hand-over.service';
import {
  askSupport,
  type HelpAudience,
  type HelpContext,
  type HelpTopic,
  type SupportAnswer,
  type SupportChatAnswer,
  type SupportHandoffRequest,
  type SupportTopic,
} from '@/services/support/support-chat.service';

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
  /** A hand-over of which nobody knows whether it arrived. Until that is clear, nothing else can be sent. */
  unsure: SupportHandoffRequest | null;
};

type AssistantOptions = {
  audience: HelpAudience;
  /** The side that questions are asked for, where it isn't the person's own. */
  askingAudience?: HelpAudience;
  context: HelpContext;
  topic: HelpTopic | null;
  text: string;
  onHandedOver: (ticketId: string) => void;
  /** A hand-over has ended, in whatever way: there may be a new case. */
  onTicketsChanged: () => void;
};

const turnOf = (question: string, { answer, notice, handoffReason }: SupportChatAnswer): Turn => ({
  question,
  answer: answer ?? null,
  line: handoffReason === 'safety' ? EMERGENCY_LINE : notice || null,
  reason: handoffReason,
});

/** One conversation with the automated help. It is gone when its screen is. */
export function createAssistant(options: AssistantOptions) {
  const { audience, askingAudience, context } = options;
  const store = createStore<AssistantState>(() => ({
    text: options.text,
    turns: [],
    topic: options.topic,
    chosenTopic: null,
    error: '',
    busy: null,
    unsure: null,
  }));
  const { getState, setState } = store;
  /** What the service knows this conversation by. */
  let token: string | null = null;
  /** The question whose answer is waited for. Once a person is asked for, nobody waits any more. */
  let waiting: { question: string } | null = null;

  const isFree = () => getState().busy === null && getState().unsure === null;

  async function ask(text: string, isTyped = false): Promise<void> {
    const question = text.trim();
    if (!isFree() || question.length < HELP_QUESTION_MIN_LENGTH) return;
    const mine = (waiting = { question });
    setState({ busy: 'answer', error: '' });
    try {
      const answer = await askSupport(question, token, askingAudience);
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
      const isOld = failure instanceof ApiError && failure.status === 409;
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

  async function callPerson(topic?: HelpTopic): Promise<void> {
    const known = getState();
    if (known.busy === 'handoff') return;
    const request =
      known.unsure ??
      newHandOver({
        ...context,
        message: known.text.trim() || waiting?.question,
        contextToken: token ?? undefined,
        topic: topic || known.topic || undefined,
        audience,
      });
    waiting = null;
    setState({ busy: 'handoff', error: '' });
    try {
      const { id } = await handOver(request);
      options.onHandedOver(id);
    } catch (failure) {
      const isRefused = isRefusedForGood(failure);
      if (isRefused && failure.status === 409) token = null;
      setState({
        busy: null,
        unsure: isRefused ? null : request,
        error: isRefused
          ? 'Support could not open this request. Check the related record and try again.'
          : 'We could not confirm the handoff. Try again to check the same request.',
        // The question that nobody waits for any more was only in the request.
        text: known.text.trim() ? known.text : (request.message ?? ''),
      });
    }
    options.onTicketsChanged();
  }

  function choose(topic: SupportTopic): void {
    if (!isFree()) return;
    const wasSafety = getState().topic === 'safety';
    const next = wasSafety ? 'safety' : topic.topic;
    setState({ chosenTopic: topic, topic: next || null });
    if (topic.action === 'person') void callPerson(next);
    if (topic.action === 'ask' && topic.question) void ask(topic.question);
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
    callPerson: () => void callPerson(),
    choose,
  };
}

export type Assistant = ReturnType<typeof createAssistant>;
