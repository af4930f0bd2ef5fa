/** Fields that records of requests, quotes and bookings have in common. */
import { z } from 'zod';

import type { AnswerValue } from '@/services/requests/request-draft-fields';
import { TIME_WINDOWS } from '@/services/requests/time-windows';
import { lazy, maybe } from '@/utils/record-fields';

/** A window of the day that can be asked for. A word from outside the table counts as none. */
export const timeWindow = lazy(() => z.enum(TIME_WINDOWS).nullish().catch(null));

const isAnswer = (value: unknown): value is AnswerValue =>
  ['string', 'number', 'boolean'].includes(typeof value);

/** The answers to a service's questions, by their keys. */
export const intakeAnswers = lazy(() =>
  maybe(
    z
      .record(z.string(), z.unknown())
      .transform((answers): Record<string, AnswerValue> =>
        Object.fromEntries(
          Object.entries(answers).filter((entry): entry is [string, AnswerValue] =>
            isAnswer(entry[1]),
          ),
        ),
      ),
  ),
);
