/** The services that an applicant has ticked, in the order in which they were. */

/** Those that can still be offered. Until the catalogue is there, all of them count. */
export const keptPicks = (
  picks: readonly string[],
  catalogue: readonly { id: string }[] | undefined,
): string[] => picks.filter((id) => !catalogue || catalogue.some((category) => category.id === id));

/** Null where no more may be picked. */
export function togglePick(kept: readonly string[], id: string, most: number): string[] | null {
  if (kept.includes(id)) return kept.filter((other) => other !== id);
  return kept.length < most ? [...kept, id] : null;
}
