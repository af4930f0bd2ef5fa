import type { Sender } from '@/areas/requests/public-request/useSender';

/** What becomes of a request that the visitor asked to send before signing in. */
type AutoSendStep =
  /** Something is still being read, uploaded or sent, or nobody has signed in. */
  | 'wait'
  /** Whoever signed in goes on as the customer that they are too. */
  | 'switch'
  /** The form is for customers. */
  | 'not-for-them'
  | 'send'
  | 'questions-missing'
  | 'time-passed'
  | 'problems';

interface AutoSendState {
  isFocused: boolean;
  isAuthLoading: boolean;
  sender: Sender;
  /** The settings, the category and the visitor's files are there, and nothing is under way. */
  isSettled: boolean;
  questions: 'ready' | 'loading' | 'failed';
  isSlotOffered: boolean;
  isComplete: boolean;
}

export function autoSendStep(state: AutoSendState): AutoSendStep {
  if (!state.isFocused || state.isAuthLoading) return 'wait';
  if (state.sender === 'also-customer') return 'switch';
  if (state.sender === 'no-customer') return 'not-for-them';
  if (state.sender !== 'customer') return 'wait';
  if (!state.isSettled || state.questions === 'loading') return 'wait';
  if (state.questions === 'failed') return 'questions-missing';
  if (!state.isSlotOffered) return 'time-passed';
  return state.isComplete ? 'send' : 'problems';
}
