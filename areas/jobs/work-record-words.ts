import { checklistProgressText } from '@/areas/jobs/provider-job-copy';
import type { BookingProofSummary } from '@/services/bookings/booking-proof-summary.service';
import { codeWords } from '@/utils/code-words';

const CLOSED = ['provider_submitted', 'customer_confirmed', 'disputed', 'cancelled'];

/** Whether the Service Provider can still add to the record. */
export const isRecordOpen = (stage: string): boolean => !CLOSED.includes(stage);

export function stageWords({
  stage,
  readyForProviderCompletion,
}: BookingProofSummary['readiness']): string {
  if (stage === 'provider_submitted') return 'Sent for review';
  if (readyForProviderCompletion && isRecordOpen(stage)) return 'Ready to submit';
  return codeWords(stage.toLowerCase());
}

/** How much of the checklist is done, as the work record has it. */
export const checklistWords = (checklist: BookingProofSummary['checklist']): string =>
  checklist
    ? checklistProgressText(checklist.completedRequiredItems ?? 0, checklist.requiredItems ?? 0)
    : 'Not opened yet';

export function figuresOf({ checklist, photos, readiness, changeOrders }: BookingProofSummary) {
  const after = photos.filter(
    ({ source, photoType, uploadedByRole }) =>
      source === 'canonical' && photoType === 'after' && uploadedByRole === 'provider',
  );
  return [
    {
      label: 'Checklist',
      value: checklist
        ? `${checklist.completedRequiredItems ?? 0}/${checklist.requiredItems ?? 0}`
        : 'Not opened',
    },
    { label: 'After photos', value: `${after.length}/${readiness.afterPhotosRequired}` },
    { label: 'Changes', value: String(changeOrders.length) },
  ];
}
