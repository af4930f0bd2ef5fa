import { signInErrorMessage } from '@/areas/sign-in/sign-in-copy';
import { type Press, usePress } from '@/hooks/usePress';

type SignInPress<Input, Result> = Pick<Press<Input, Result>, 'what' | 'send' | 'onDone'> & {
  failed: string;
  explain?: (failure: unknown, fallback: string) => string;
  /** Shows the words where the form's other errors stand. Whoever has left the form hears nothing. */
  tell: (words: string, failure: unknown) => void;
};

/** A press on the way into an account. What leads on to the signed-in screens belongs into `send`: they take this one away. */
export function useSignInPress<Input = void, Result = unknown>({
  explain = signInErrorMessage,
  tell,
  ...press
}: SignInPress<Input, Result>) {
  return usePress<Input, Result>({
    ...press,
    onFailed(failure) {
      tell(explain(failure, press.failed), failure);
      return null;
    },
  });
}
