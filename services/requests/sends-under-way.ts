import { create } from 'zustand';

/**
 * The requests that are on their way to the service, by their ids. Meanwhile their drafts are neither offered nor
 * continued: sent from a second form, one would overtake the first and leave its photos behind.
 */
export const useSendsUnderWay = create<{ ids: readonly string[] }>(() => ({ ids: [] }));

export const isUnderWay = (requestId: string): boolean =>
  useSendsUnderWay.getState().ids.includes(requestId);

export async function whileUnderWay<T>(requestId: string, send: () => Promise<T>): Promise<T> {
  useSendsUnderWay.setState(({ ids }) => ({ ids: [...ids, requestId] }));
  try {
    return await send();
  } finally {
    useSendsUnderWay.setState(({ ids }) => ({ ids: ids.filter((id) => id !== requestId) }));
  }
}
