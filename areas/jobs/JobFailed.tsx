import { ErrorState } from '@/components/ErrorState';

export const JobFailed = ({ onRetry }: { onRetry: () => void }) => (
  <ErrorState
    actionAccessibilityLabel="Retry loading this job"
    appearance="original-blue"
    onRetry={onRetry}
    title="Couldn't load this job"
  />
);
