/** What is open, with all that is open in it. */
type Tree = { key?: string; routes: readonly { key?: string; state?: Tree }[] };
type App = { current: { getRootState: () => Tree | undefined } | null };

export type StackNavigation = {
  getState: () => {
    key: string;
    index: number;
    routes: readonly { key: string; name: string; params?: object }[];
  };
  dispatch: (action: { type: string; payload: object }) => void;
  getParent: () => StackNavigation | undefined;
};

/**
 * Closes whatever lies over one screen; false where it isn't there any more. The router itself looks for the nearest screen
 * of the kind, which may be the same form for something else.
 */
export function closeAbove(navigation: StackNavigation, routeKey: string, app: App): boolean {
  const { key: stackKey, index, routes } = navigation.getState();
  const place = routes.findIndex(({ key }) => key === routeKey);
  if (place < 0) return false;
  if (place < index) navigation.dispatch({ type: 'POP', payload: { count: index - place } });
  const parent = navigation.getParent();
  const ownPlace = screenAround(stackKey, app.current?.getRootState());
  if (parent && ownPlace) closeAbove(parent, ownPlace, app);
  return true;
}

/** The parent's own state doesn't tell: it lacks every stack in which nobody has gone on yet. */
const screenAround = (stackKey: string, open: Tree | undefined): string | undefined =>
  open?.routes.find(({ state }) => state?.key === stackKey)?.key ??
  open?.routes.map(({ state }) => screenAround(stackKey, state)).find(Boolean);
