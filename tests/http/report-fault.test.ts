import { z } from 'zod';

import { ApiError } from '@/services/http/api-client.service';
import { reportFault } from '@/services/http/report-fault';
import { answerList } from '@/services/http/service-answer';
import { sentReports } from '@/tests/fakes/crash-reports';

const failureOf = (run: () => unknown): unknown => {
  try {
    return run();
  } catch (error) {
    return error;
  }
};
const chat = { 'my gate code is 4711': 'Ring twice' };

test.each<[string, () => unknown, string]>([
  [
    'an answer that no schema can read',
    () => z.object({ id: z.string(), kind: z.enum(['a']) }).parse({ id: 5, kind: chat }),
    'invalid_type at id, invalid_value at kind',
  ],
  ['an answer that is no JSON', () => JSON.parse('"Ring twice'), 'No JSON'],
  [
    'an answer without its list',
    () => answerList({ data: { data: chat } } as never),
    'We could not read the answer. Please try again.',
  ],
  [
    'a fault of the code',
    () => (undefined as never as { at: () => void }).at(),
    "Cannot read properties of undefined (reading 'at')",
  ],
])('%s is reported once, without what it held', (_, run, text) => {
  reportFault(failureOf(run));
  reportFault(failureOf(run));
  expect(sentReports.map(({ error }) => String(error).split(': ').slice(1).join(': '))).toEqual([
    text,
  ]);
  expect(JSON.stringify(sentReports.map(({ error }) => (error as Error).stack))).not.toMatch(
    /4711|Ring/,
  );
});

test.each([
  new TypeError('Network request failed'),
  new ApiError(409, { success: false }, 'No.'),
  Object.assign(new Error('The request was aborted.'), { name: 'AbortError' }),
])('%s is no fault', (error) => {
  reportFault(error);
  expect(sentReports).toHaveLength(0);
});
