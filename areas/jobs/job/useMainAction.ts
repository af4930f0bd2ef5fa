import { useRouter } from 'expo-router';

import { mainAction } from '@/areas/jobs/job/job-rules';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import { useJobStep } from '@/areas/jobs/useJobStep';
import { buildRoute, Routes } from '@/constants/routes';

/** The button at the foot of the page. */
export function useMainAction(
  { job, destination, dispute, workRecord }: JobPage,
  isCancelling: boolean,
) {
  const router = useRouter();
  const open = (route: string, id = job.id) => router.push(buildRoute(route, { id }));
  const steps = useJobStep(job.id, {
    onTaken: (status) => {
      if (status === 'provider_en_route') open(Routes.PROVIDER.JOB_NAVIGATE);
    },
  });
  const action = mainAction({ job, dispute, hasPin: destination.pin !== null });

  function press(): void {
    if (action?.kind === 'dispute') return open(Routes.PROVIDER.DISPUTE_DETAIL, action.disputeId);
    if (action?.kind === 'quote') return open(Routes.PROVIDER.QUOTE_BUILDER);
    if (!action) return;
    const { step } = action;
    if (step.kind === 'finish') {
      const isChecked = workRecord.data?.checklist?.complete === true;
      return open(isChecked ? Routes.PROVIDER.JOB_COMPLETE : Routes.PROVIDER.JOB_CHECKLIST);
    }
    steps.ask(step);
  }

  return {
    title: steps.isLocating ? 'Finding your location...' : (action?.title ?? null),
    isSending: steps.isSending,
    isBusy: steps.isSending || steps.isLocating || isCancelling,
    press,
    arrivalError:
      action?.kind === 'step' && action.step.nextStatus === 'provider_arrived'
        ? steps.arrivalError
        : null,
  };
}

export type MainActionState = ReturnType<typeof useMainAction>;
