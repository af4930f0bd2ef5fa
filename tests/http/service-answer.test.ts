import type { ApiEnvelope } from '@/services/http/api-client.service';
import { answerList } from '@/services/http/service-answer';

const read = (answer: unknown, unreadable?: string) =>
  answerList({ data: answer as ApiEnvelope | null, status: 200, ok: true }, unreadable);

test('a success with nothing in it has left out an empty list', () => {
  expect([read({ success: true }), read({ success: true, data: null })]).toEqual([[], []]);
});

test('anything else in place of a list is a failure', () => {
  const odd = [null, 'Welcome to the free network', {}, { success: true, data: { id: 'b1' } }];
  for (const answer of odd) expect(() => read(answer)).toThrow(/^We could not read the answer/);
});

test('a list that has to be there may not be left out', () => {
  const unreadable = 'The bank list could not be read.';
  expect(() => read({ success: true }, unreadable)).toThrow(unreadable);
});
