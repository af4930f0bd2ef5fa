import { withinTime } from '@/utils/time-limit';

const SIGN_OUT_TASKS_TIMEOUT_MS = 4000;

type SignOutTask = () => Promise<unknown>;

const tasks = new Set<SignOutTask>();

/** Lets a part of the app finish its work while the session still exists. Returns a function that takes it back. */
export function addBeforeSignOutTask(task: SignOutTask): () => void {
  tasks.add(task);
  return () => {
    tasks.delete(task);
  };
}

/** A sign-out waits for this work, which would be refused without the session. */
export async function endBeforeSignOut<Result>(work: Promise<Result>): Promise<Result> {
  const removeTask = addBeforeSignOutTask(() => work);
  try {
    return await work;
  } finally {
    removeTask();
  }
}

/** Null when there is nothing to wait for; otherwise settles with the last task, or when the time has passed. */
export function runBeforeSignOutTasks(timeoutMs = SIGN_OUT_TASKS_TIMEOUT_MS): Promise<void> | null {
  if (tasks.size === 0) return null;
  const running = [...tasks].map(async (task) => task());
  return withinTime(
    Promise.allSettled(running).then(() => {}),
    timeoutMs,
    undefined,
  );
}
