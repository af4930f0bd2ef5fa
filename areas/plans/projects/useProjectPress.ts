import { useQueryClient } from '@tanstack/react-query';

import { type Press, usePress } from '@/hooks/usePress';
import { projectChanged } from '@/services/projects/projects.cache';
import type { Project } from '@/services/projects/projects.types';
import { eachOnce } from '@/utils/records';

type ProjectPress<Input, Result> = Omit<Press<Input, Result>, 'changed'> & {
  /** The project as it is known to be afterwards, until it has been read again. */
  change: (project: Project, input: Input, result: Result) => Project;
};

/** A press that changes something in a project. */
export function useProjectPress<Input = void, Result = unknown>(
  projectId: string,
  { change, ...press }: ProjectPress<Input, Result>,
) {
  const queryClient = useQueryClient();
  return usePress<Input, Result>({
    ...press,
    changed: (input, error, result) =>
      void projectChanged(queryClient, projectId, (project) =>
        error ? project : change(project, input, result as Result),
      ),
  });
}

/** For `change`: one entry of a list with other values. */
export const withChanged = <Entry extends { id: string }>(
  entries: readonly Entry[],
  id: string,
  changes: Partial<Entry>,
): Entry[] => entries.map((one) => (one.id === id ? { ...one, ...changes } : one));

/** For `change`: a new entry, where the service has shown it. It may have been read already. */
export const withAdded = <Entry extends { id: string }>(
  entries: readonly Entry[],
  added: Entry | null,
): Entry[] => eachOnce(added ? [...entries, added] : entries);
