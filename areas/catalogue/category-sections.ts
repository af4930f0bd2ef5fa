import type { CatalogGroup } from '@/services/catalogue/catalog.service';

type Grouped = { groupId?: string | null };

/** Categories under the headings of their groups, and last those without one. Empty groups are left out. */
export function categorySections<Item extends Grouped>(
  items: readonly Item[],
  groups: readonly CatalogGroup[],
): { id: string; title: string; items: Item[] }[] {
  const sections = [...groups]
    .sort((one, other) => (one.displayOrder ?? 0) - (other.displayOrder ?? 0))
    .map(({ id, label }) => ({
      id,
      title: label,
      items: items.filter(({ groupId }) => groupId === id),
    }))
    .filter((section) => section.items.length > 0);
  const others = items.filter(({ groupId }) => !groups.some(({ id }) => id === groupId));
  if (others.length === 0) return sections;
  const title = sections.length > 0 ? 'Other services' : '';
  return [...sections, { id: 'others', title, items: others }];
}
