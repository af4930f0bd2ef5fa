import { useQueryClient } from '@tanstack/react-query';

import { useOneAtATime } from '@/hooks/useOneAtATime';
import { getErrorMessage } from '@/services/http/error-message';
import { projectChanged } from '@/services/projects/projects.cache';
import type { Project } from '@/services/projects/projects.types';
import { showToast } from '@/services/toast.service';

type ProjectPress<Result> = {
  send: () => Promise<Result>;
  /** The project as it is known to be afterwards, until it has been read again. */
  change: (project: Project, result: Result) => Project;
  onDone?: () => void;
  success?: string;
  failure: string;
};

/** A press that changes something in a project, one at a time. */
export function useProjectPress(projectId: string) {
  const queryClient = useQueryClient();
  const { isBusy, run } = useOneAtATime();

  const press = <Result>({ send, change, onDone, success, failure }: ProjectPress<Result>) =>
    void run(async () => {
      try {
        const result = await send();
        void projectChanged(queryClient, projectId, (project) => change(project, result));
        onDone?.();
        if (success) showToast(success, 'success');
      } catch (error) {
        showToast(getErrorMessage(error, failure), 'error');
        void projectChanged(queryClient, projectId);
      }
    });

  return { isBusy, press };
}

/** For `change`: one entry of a list with other values. */
export const withChanged = <Entry extends { id: string }>(
  entries: readonly Entry[],
  id: string,
  changes: Partial<Entry>,
): Entry[] => entries.map((one) => (one.id === id ? { ...one, ...changes } : one));
