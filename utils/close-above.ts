export type StackNavigation = {
  getState: () => {
    key: string;
    index: number;
    routes: readonly { key: string; name: string; params?: object; state?: { key?: string } }[];
  };
  dispatch: (action: { type: string; payload: object }) => void;
  getParent: () => StackNavigation | undefined;
};

/**
 * Closes whatever lies over one screen; false where it isn't there any more. The router itself looks for the nearest screen
 * of the kind, which may be the same form for something else.
 */
export function closeAbove(navigation: StackNavigation, routeKey: string): boolean {
  const { key: stackKey, index, routes } = navigation.getState();
  const place = routes.findIndex(({ key }) => key === routeKey);
  if (place < 0) return false;
  if (place < index) navigation.dispatch({ type: 'POP', payload: { count: index - place } });
  const parent = navigation.getParent();
  const ownPlace = parent?.getState().routes.find(({ state }) => state?.key === stackKey);
  if (parent && ownPlace) closeAbove(parent, ownPlace.key);
  return true;
}
