const takers: (() => void)[] = [];

afterEach(() => {
  takers.length = 0;
});

export function takeBackButton(onPress: () => void): () => void {
  takers.push(onPress);
  return () => void takers.splice(takers.indexOf(onPress), 1);
}

/** Presses the phone's back button; false when the screen leaves it to the router. */
export function pressBackButton(): boolean {
  const taker = takers.at(-1);
  taker?.();
  return taker !== undefined;
}

export const closeOnBrowserBack = (_close: () => void) => () => {};
