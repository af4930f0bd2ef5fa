import { distanceAwayWords } from '@/areas/catalogue/distance-words';
import type { JobDestination } from '@/areas/jobs/job-destination';
import { JOB_APPROXIMATE_AREA } from '@/areas/jobs/provider-job-copy';
import { answerWords } from '@/areas/leads/lead-words';
import type { Booking } from '@/services/bookings/booking.types';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import { codeWords } from '@/utils/code-words';

/** The place by the most exact words there are. */
export function placeRow(
  { shortAddress, locality, links, pin }: JobDestination,
  distanceKm?: number | null,
): { title: string; subtitle?: string } {
  const isApproximate = !shortAddress && !links && locality !== '';
  const known = shortAddress || locality || (pin ? 'Map pin' : 'No address yet');
  const under = [isApproximate ? locality : null, distanceAwayWords(distanceKm)];
  return {
    title: isApproximate ? JOB_APPROXIMATE_AREA : known,
    subtitle: under.filter(Boolean).join(' · ') || undefined,
  };
}

type AnswerRow = { key: string; label: string; value: string };

/** "unit_count" as "Unit count" */
const wordsOfKey = (key: string): string => codeWords(key.replace(/[_-]+/g, '_'));

/** The request knows the questions by their words; the booking only by their keys. */
export function answerRows(
  questions: NonNullable<ProviderJobRequest['intakeQuestions']>,
  answers: Booking['intakeAnswers'],
): AnswerRow[] {
  if (questions.length > 0)
    return questions.map(({ key, label, unit, value }) => ({
      key,
      label: label || wordsOfKey(key),
      value: answerWords(value, unit),
    }));
  return Object.entries(answers ?? {}).map(([key, value]) => ({
    key,
    label: wordsOfKey(key),
    value: answerWords(value),
  }));
}
