/** A phone shows no page titles. */
export function showPageTitle(_title: string): () => void {
  return () => {};
}
