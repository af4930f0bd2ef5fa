import type { ActivityRequest } from '../../platform/package-installer';

export type { ActivityRequest };

type Waiting = { resolve: () => void; reject: (error: unknown) => void };

/** What the app asked Android to open, oldest first. */
export const startedActivities: ActivityRequest[] = [];
let waiting: Waiting | null = null;
let refusal: unknown = null;

afterEach(() => {
  returnFromActivity();
  startedActivities.length = 0;
  refusal = null;
});

export function startActivity(request: ActivityRequest): Promise<void> {
  startedActivities.push(request);
  if (refusal) return Promise.reject(refusal);
  return new Promise((resolve, reject) => {
    waiting = { resolve, reject };
  });
}

/** The person comes back from the screen that was opened. */
export function returnFromActivity(): void {
  waiting?.resolve();
  waiting = null;
}

/** Makes every further start fail. */
export function refuseActivities(error: unknown): void {
  refusal = error;
}
