import { useStandingTerms } from '@/hooks/useStandingTerms';
import type { RescheduleRequest } from '@/services/bookings/job-day.service';
import { showToast } from '@/services/toast.service';

/** Lets an answer to a proposed time out once somebody can have read that time. `isKnown`: whether there is one was read. */
export function useProposalAnswer(proposal: RescheduleRequest | undefined, isKnown: boolean) {
  const terms = [proposal?.id, proposal?.proposedScheduledAt];
  const haveTermsStood = useStandingTerms(isKnown ? terms : undefined);
  return (answer: () => void) => {
    if (haveTermsStood()) answer();
    else showToast('The proposed time has changed. Check it, then answer again.', 'warning');
  };
}
