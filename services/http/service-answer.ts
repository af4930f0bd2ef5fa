/**
 * Payloads of the service's answers. Records pass as they come: a field that the service may leave out is optional in
 * its type, so that every reader has to say what it does without it.
 */
import type { ApiResponse } from '@/services/http/api-client.service';
import { isRecord } from '@/utils/records';

export const answerData = <T>(response: ApiResponse): T => response.data?.data as T;

/** A list; anything else counts as none, and an empty place in it is passed over. */
export const listOf = <T>(value: unknown): T[] =>
  Array.isArray(value) ? value.filter((item) => item != null) : [];

/** A list that a screen shows as the whole truth: an answer without one is a failure, not "nothing there". */
export function answerList<T>(
  response: ApiResponse,
  unreadable = 'We could not read the answer. Please try again.',
): T[] {
  const data = response.data?.data;
  if (data !== null && !Array.isArray(data)) throw new Error(unreadable);
  return listOf(data);
}

/** A positive count as a whole number; anything else is 0. */
export const countOf = (value: unknown): number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0 ? Math.floor(value) : 0;

/** For what screens show as it comes: a value there that is no text would take the whole screen with it. */
export function withReadableTexts<T>(record: T, names: readonly (keyof T & string)[]): T {
  if (!isRecord(record)) return record;
  const odd = names.filter((name) => record[name] != null && typeof record[name] !== 'string');
  return odd.length === 0
    ? record
    : { ...record, ...Object.fromEntries(odd.map((name) => [name, null])) };
}
