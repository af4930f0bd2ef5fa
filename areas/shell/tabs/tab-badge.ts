/** The text of a tab's count badge; nothing where there is nothing to count. */
export function tabBadge(count: number | null | undefined): string | number | undefined {
  if (typeof count !== 'number' || !Number.isFinite(count) || count <= 0) return undefined;
  return count > 9 ? '9+' : Math.floor(count);
}
