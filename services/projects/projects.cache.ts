/** What the query cache holds of planning projects, and what a change makes old. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { getProject, listProjects } from '@/services/projects/projects.service';
import type { Project } from '@/services/projects/projects.types';
import { editCached } from '@/utils/edit-cached';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';
import { eachOnce } from '@/utils/records';

export const projectsQuery = queryOptions({
  queryKey: ['projects'],
  queryFn: listProjects,
  staleTime: MINUTE_MS / 2,
});

export const projectQuery = (id: string) =>
  queryOptions({ queryKey: ['project', id], queryFn: () => getProject(id), enabled: id !== '' });

/** One was started, or may have been; `started` is known at once. */
export function projectStarted(queryClient: QueryClient, started?: Project | null): Promise<void> {
  if (started) {
    queryClient.setQueryData(projectQuery(started.id).queryKey, started);
    editCached<Project[]>(queryClient, projectsQuery.queryKey, (projects) =>
      eachOnce([...projects, started]),
    );
  }
  return markStale(queryClient, [projectsQuery.queryKey]);
}

/** Something in a project was changed, or may have been: `change` says at once what is known of it. */
export function projectChanged(
  queryClient: QueryClient,
  id: string,
  change: (project: Project) => Project = (project) => project,
): Promise<void> {
  const { queryKey } = projectQuery(id);
  editCached<Project>(queryClient, queryKey, change);
  return markStale(queryClient, [queryKey, projectsQuery.queryKey]);
}
