import { readdirSync } from 'node:fs';

/** Every address that the router knows: "/customer/booking/[id]". */
export const APP_ROUTES: readonly string[] = readdirSync('app', {
  recursive: true,
  encoding: 'utf8',
})
  .filter((file) => file.endsWith('.tsx') && !/(_layout|\+not-found)\.tsx$/.test(file))
  .map((file) => `/${file.replace(/\.tsx$/, '').replace(/\([^)]*\)\/|(^|\/)index$/g, '')}`)
  .sort();

/** The route that a path belongs to. A named one is meant before one with a parameter. */
export function routeOf(pathname: string): string | undefined {
  const matches = (route: string) =>
    new RegExp(`^${route.replace(/\[\w+\]/g, '[^/]+')}$`).test(pathname);
  return APP_ROUTES.find((route) => route === pathname) ?? APP_ROUTES.find(matches);
}
