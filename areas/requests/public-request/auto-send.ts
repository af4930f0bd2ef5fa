/** What becomes of a request that the visitor asked to send before signing in. */
type AutoSendStep =
  /** Something is still being read, uploaded or sent, or nobody has signed in. */
  | 'wait'
  /** The form is for customers. */
  | 'leave'
  | 'send'
  | 'questions-missing'
  | 'time-passed'
  | 'problems';

interface AutoSendState {
  isFocused: boolean;
  isAuthLoading: boolean;
  /** Null while nobody is signed in. */
  role: string | null;
  /** The settings, the category and the visitor's files are there, and nothing is under way. */
  isSettled: boolean;
  questions: 'ready' | 'loading' | 'failed';
  isSlotOffered: boolean;
  isComplete: boolean;
}

export function autoSendStep(state: AutoSendState): AutoSendStep {
  if (!state.isFocused || state.isAuthLoading || state.role === null) return 'wait';
  if (state.role !== 'customer') return 'leave';
  if (!state.isSettled || state.questions === 'loading') return 'wait';
  if (state.questions === 'failed') return 'questions-missing';
  if (!state.isSlotOffered) return 'time-passed';
  return state.isComplete ? 'send' : 'problems';
}
