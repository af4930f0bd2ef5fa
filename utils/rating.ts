/** Outline width of the star icon wherever a rating star is drawn. */
export const RATING_STAR_EDGE = 1.5;

/** A rating as text, from "0.0" to "5.0"; "0.0" for anything that isn't a number. */
export function ratingText(rating: unknown): string {
  if (typeof rating !== 'number' || !Number.isFinite(rating)) return '0.0';
  const held = Math.min(Math.max(rating, 0), 5);
  // toFixed alone would write 4.35 as "4.3": in binary that number lies a hair below the half.
  return (Math.round(Number((held * 10).toFixed(6))) / 10).toFixed(1);
}
