import { useQuery } from '@tanstack/react-query';
import { act, waitFor } from '@testing-library/react-native';

import { renderAppHook } from '@/tests/support/render';
import { markStale } from '@/utils/mark-stale';

/** A read whose answers come when the test says so. */
function openRead() {
  const answers: ((value: string) => void)[] = [];
  const { result, queryClient } = renderAppHook(() =>
    useQuery({
      queryKey: ['bookings', 'active'],
      queryFn: () => new Promise<string>((answer) => answers.push(answer)),
      staleTime: Infinity,
    }),
  );
  const answer = (index: number, value: string) => act(async () => answers[index]?.(value));
  return { answers, answer, queryClient, shown: () => result.current.data };
}

it('reads again what was answered before the change, also the very first time', async () => {
  const { answers, answer, queryClient, shown } = openRead();
  act(() => void markStale(queryClient, [['bookings']]));
  await answer(0, 'as it was');
  await waitFor(() => expect(answers).toHaveLength(2));
  await answer(1, 'as it is');
  expect(shown()).toBe('as it is');
  expect(answers).toHaveLength(2);
});

it('lets a read under way finish where it is told to, and repeats it once', async () => {
  const { answers, answer, queryClient, shown } = openRead();
  await answer(0, 'first');
  const mark = () => act(() => void markStale(queryClient, [['bookings']], { join: true }));
  mark();
  mark();
  mark();
  expect(answers).toHaveLength(2);
  await answer(1, 'second');
  expect(shown()).toBe('second');
  await waitFor(() => expect(answers).toHaveLength(3));
  await answer(2, 'third');
  expect(shown()).toBe('third');
  expect(answers).toHaveLength(3);
});
