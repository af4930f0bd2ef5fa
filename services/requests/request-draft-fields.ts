/** What the drafts of a job request have in common, however they are kept. */
import { z } from 'zod';

import { asOfToday, TIME_WINDOWS } from '@/services/requests/time-windows';
import { publicDirectoryId } from '@/utils/public-slug-rules';
import { isRecord } from '@/utils/records';

export const isUuid = (value: unknown): value is string => publicDirectoryId(value) !== null;

export const uuidField = z.string().refine(isUuid);

export const idField = z.string().min(1).max(120);

/** An amount of pesos as typed. */
export const budgetField = z.string().regex(/^[0-9]{0,9}$/);

export const slotField = z
  .object({
    date: z
      .string()
      .regex(/^\d{4}-\d{2}-\d{2}$/)
      .nullable(),
    window: z.enum(TIME_WINDOWS).nullable(),
  })
  .transform((slot) => asOfToday(slot));

export type AnswerValue = string | number | boolean;

/** Keys come from the service and end up as members of plain records. */
const isAnswerKey = (key: string) =>
  key.length > 0 && key.length <= 120 && !['constructor', '__proto__', 'prototype'].includes(key);

const isAnswerMap = (value: unknown, isAnswer: (answer: unknown) => boolean) =>
  isRecord(value) &&
  Object.entries(value).every(([key, answer]) => isAnswerKey(key) && isAnswer(answer));

const isShortText = (value: unknown) => typeof value === 'string' && value.length <= 200;

export const answersField = z.custom<Record<string, AnswerValue>>((value) =>
  isAnswerMap(
    value,
    (answer) => isShortText(answer) || Number.isFinite(answer) || typeof answer === 'boolean',
  ),
);

export const numberTextField = z.custom<Record<string, string>>((value) =>
  isAnswerMap(value, isShortText),
);

/** The first characters of a text, never half an emoji. */
export const cutText = (text: string, length: number): string =>
  text.length <= length ? text : text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '');

export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
