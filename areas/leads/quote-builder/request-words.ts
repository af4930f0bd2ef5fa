/** What the customer asked for, in the words of the quote screen. */
import { answerWords, requestAreaWords } from '@/areas/leads/lead-words';
import { REQUEST_URGENCY_WORDS } from '@/areas/leads/request-time-words';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import {
  isPreferredTimePassed,
  preferredTimeOf,
  preferredTimeWords,
  type TimeWindowTable,
} from '@/services/requests/time-windows';
import { codeTitle } from '@/utils/code-words';

/** "Liza · Lahug, Cebu City · 2.4 km away" */
export const whoAndWhere = (request: ProviderJobRequest): string =>
  [request.customerName, requestAreaWords(request)].filter(Boolean).join(' · ');

export type Fact = { label: string; value: string };

/** When the customer wants the job. */
export function timeFact(
  request: ProviderJobRequest,
  now: number,
  table: TimeWindowTable,
): Fact | null {
  const preferred = preferredTimeOf(request);
  if (preferred) {
    const isPassed = isPreferredTimePassed(preferred, now, table);
    return {
      label: isPassed ? "Customer's time (passed)" : "Customer's time",
      value: preferredTimeWords(preferred, {
        withHours: true,
        table,
        asapSentAt: request.createdAt,
      }),
    };
  }
  const { urgency } = request;
  return urgency ? { label: 'Timing', value: REQUEST_URGENCY_WORDS[urgency] ?? urgency } : null;
}

/** What the customer answered to the questions of the service. */
export function answerFacts({ intakeQuestions, intakeAnswers }: ProviderJobRequest): Fact[] {
  const rows =
    intakeQuestions ??
    Object.entries(intakeAnswers ?? {}).map(([key, value]) => ({
      key,
      value,
      label: null,
      unit: null,
    }));
  return rows.flatMap(({ key, label, unit, value }) =>
    value == null ? [] : [{ label: label || codeTitle(key), value: answerWords(value, unit) }],
  );
}
