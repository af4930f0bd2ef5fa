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
  /** By length: the row that ends at the lowest place. */
  const rows: number[][] = [[]];
  for (const place of places) {
    const longer = rows.findIndex((row) => (row.at(-1) ?? -1) >= place);
    const at = longer < 0 ? rows.length : longer;
    rows[at] = [...(rows[at - 1] ?? []), place];
  }
  return new Set(rows.at(-1));
}
