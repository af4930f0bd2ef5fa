import {
  MORE_SERVICES_KEY,
  SERVICE_GROUPS,
  serviceGroupOf,
} from '@/areas/catalogue/service-groups';
import type { CatalogGroup, Category } from '@/services/catalogue/catalog.service';

export const ALL_SERVICES_KEY = 'all';

export interface ServicePill {
  key: string;
  label: string;
}

interface ServiceFilters {
  pills: ServicePill[];
  /** The pill of each category, by the category's id. */
  membership: ReadonlyMap<string, string>;
}

type Grouped = Pick<Category, 'id' | 'slug' | 'groupId'>;

/** The pills above the list: the groups that hold something, in their own order, and "More" for the rest. */
export function serviceFiltersFor(
  categories: readonly Grouped[],
  groups: readonly CatalogGroup[] | null | undefined,
  useBuiltInGroups: boolean,
): ServiceFilters {
  const pills: ServicePill[] = [{ key: ALL_SERVICES_KEY, label: 'All' }];
  const membership = new Map<string, string>();
  if (!groups && !useBuiltInGroups) return { pills, membership };

  const listed = useBuiltInGroups
    ? SERVICE_GROUPS
    : (groups ?? []).map(({ id, label }) => ({ key: id, label }));
  const known = new Set(listed.map(({ key }) => key));
  for (const { id, slug, groupId } of categories) {
    const key = useBuiltInGroups ? serviceGroupOf(slug) : (groupId ?? '');
    membership.set(id, known.has(key) ? key : MORE_SERVICES_KEY);
  }

  const used = new Set(membership.values());
  for (const { key, label } of listed) {
    if (used.has(key) && key !== MORE_SERVICES_KEY) pills.push({ key, label });
  }
  if (used.has(MORE_SERVICES_KEY)) pills.push({ key: MORE_SERVICES_KEY, label: 'More' });
  return { pills, membership };
}

type GroupsRead = {
  groups: readonly CatalogGroup[] | undefined;
  /** The service answered that it has no groups at all. */
  isMissing: boolean;
  catalogue: readonly Grouped[];
  shown: readonly Grouped[];
};

/** Whether the app's own groups stand in: only where the service groups nothing, neither by list nor by category. */
export function needsBuiltInGroups({ groups, isMissing, catalogue, shown }: GroupsRead): boolean {
  const isGrouped = ({ groupId }: Grouped) => Boolean(groupId);
  return (
    (isMissing && !catalogue.some(isGrouped)) ||
    (groups?.length === 0 && shown.length > 0 && !shown.some(isGrouped))
  );
}
