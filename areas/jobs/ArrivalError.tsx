import { ErrorState } from '@/components/ErrorState';
import { Revealed } from '@/components/RevealingScrollView';

/** Why the service doesn't take somebody to be there. It comes into view wherever the page was scrolled to. */
export const ArrivalError = ({ text, onRetry }: { text: string; onRetry: () => void }) => (
  <Revealed>
    <ErrorState
      actionAccessibilityLabel="Try again to confirm arrival"
      appearance="original-blue"
      compact
      message={text}
      onRetry={onRetry}
      title="Couldn't confirm you're here"
    />
  </Revealed>
);
