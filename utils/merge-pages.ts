/** Joins pages that were read at different times into one list, while entries come, go and move between the pages. */
import { eachOnce } from '@/utils/records';

type Entry = { id: string };

/** What was read just now, by its place in the service's list, counted from 0. */
type Placed<Item> = ReadonlyMap<number, Item>;

/**
 * Lays what was read just now over what is known. Entries that weren't among it stay where they stood. With `length`, how
 * long the service's list is as far as that is known, those are gone between whose neighbours no place is left.
 */
export function laidOver<Item extends Entry>(
  known: readonly Item[],
  fresh: Placed<Item>,
  length?: number,
): Item[] {
  const places = new Map([...fresh].map(([place, { id }]) => [id, place]));
  const steady = inOrder(known.flatMap(({ id }) => places.get(id) ?? []));
  const after = new Map<number, Item[]>();
  let last = -1;
  let between: Item[] = [];
  const closeAt = (next: number) => {
    while (last + 1 < next && fresh.has(last + 1)) last += 1;
    if (length === undefined || last + 1 < next) after.set(last, between);
    last = next;
    between = [];
  };
  for (const item of known) {
    const place = places.get(item.id);
    if (place === undefined) between.push(item);
    else if (steady.has(place)) closeAt(place);
  }
  closeAt(length ?? Infinity);
  return eachOnce([
    ...(after.get(-1) ?? []),
    ...[...fresh]
      .sort(([one], [other]) => one - other)
      .flatMap(([place, item]) => [item, ...(after.get(place) ?? [])]),
  ]);
}

/** The most places that still follow each other. The others have moved, and say nothing of what stood beside them. */
function inOrder(places: readonly number[]): ReadonlySet<number> {
  type End = { place: number; before: End | undefined };
  /** By length: the row that ends at the lowest place. */
  const rows: End[] = [];
  for (const place of places) {
    let length = rows.length;
    while (length > 0 && rows[length - 1]!.place > place) length -= 1;
    rows[length] = { place, before: rows[length - 1] };
  }
  const longest = new Set<number>();
  for (let end = rows.at(-1); end; end = end.before) longest.add(end.place);
  return longest;
}

type Page<Item extends Entry> = { items: readonly Item[]; hasMore: boolean };

/** Pages by number, counted from 1. */
type Pages<Item extends Entry> = ReadonlyMap<number, Page<Item>>;

export const placed = <Item extends Entry>(pages: Pages<Item>, pageSize: number): Placed<Item> =>
  new Map(
    [...pages].flatMap(([page, { items }]) =>
      items.map((item, index) => [(page - 1) * pageSize + index, item] as const),
    ),
  );

/** How many places of these pages have no entry here: the service counts records that can't be read. */
export const blanksOf = (pages: readonly Page<Entry>[], pageSize: number): number =>
  pages.reduce((sum, { items, hasMore }) => sum + (hasMore ? pageSize - items.length : 0), 0);

/**
 * Where entries have come or gone unheard, the last page doesn't begin where it stands in the list, less the `blanks`
 * before it. Names a page to find them on: nearly always the one before the last, else halving the way leads there.
 */
export function pageToSearch<Item extends Entry>(
  list: readonly Item[],
  pages: Pages<Item>,
  pageSize: number,
  blanks: number,
): number | null {
  const places = new Map(list.map(({ id }, place) => [id, place]));
  const read = [...pages]
    .filter(([, { items }]) => items.length > 0)
    .sort(([one], [other]) => one - other)
    .map(([page, { items }]) => ({
      page,
      blanks: (page - 1) * pageSize - places.get(items[0]!.id)!,
    }));
  const last = read.at(-1);
  if (!last || last.blanks === blanks) return null;
  for (const [index, to] of read.entries()) {
    const from = read[index - 1];
    if (!from || to.page - from.page === 1 || to.blanks === from.blanks) continue;
    return pages.has(last.page - 1) ? (from.page + to.page) >> 1 : last.page - 1;
  }
  return null;
}
