/** Opens the app at this place instead of its start. To be called before the router draws for the first time. */
export function startAt(route: string): void {
  const { pathname, search } = window.location;
  if (pathname === '/' && !search) window.history.replaceState(null, '', route);
}
