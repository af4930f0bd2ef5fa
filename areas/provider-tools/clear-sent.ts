/** Empties a field once it was sent, unless it holds something else by now: somebody has typed on meanwhile. */
export const clearSent =
  <Value>(sent: Value, empty: Value) =>
  (held: Value): Value =>
    held === sent ? empty : held;
