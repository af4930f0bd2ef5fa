/** A browser's back button belongs to the browser. */
export function takeBackButton(_onPress: () => void): () => void {
  return () => {};
}
