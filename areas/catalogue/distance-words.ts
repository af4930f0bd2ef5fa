/** "2.4 km away"; null for what is no distance. */
export function distanceAwayWords(kilometres: number | null | undefined): string | null {
  if (typeof kilometres !== 'number' || !Number.isFinite(kilometres) || kilometres < 0) return null;
  return kilometres < 1 ? 'Under 1 km away' : `${Math.round(kilometres * 10) / 10} km away`;
}
