import { router, type Href } from 'expo-router';

import { Routes } from '@/constants/routes';
import { requestShellTab } from '@/hooks/useShellTabNavigation';

/** As the address bar names a place: without its group and its query. */
const addressOf = (path: string) => path.replace(/[?#].*$/, '').replace(/\/\([^)]+\)/g, '');

/** The tabs, and the list of jobs that is a team member's only one. */
const TAB_ADDRESSES: ReadonlySet<string> = new Set(
  [
    ...Object.values(Routes.TABS),
    ...Object.values(Routes.PROVIDER_TABS),
    Routes.CUSTOMER.MESSAGES,
    Routes.STAFF.JOBS,
  ].map(addressOf),
);

const isTab = (href: Href) =>
  TAB_ADDRESSES.has(addressOf(typeof href === 'string' ? href : href.pathname));

/**
 * Whoever opens a tab from a pushed screen comes back down to the tabs that are there, and the pushed screens close. The
 * router itself would lay a second set of tabs over them, one more each time, and the way back would lead through all.
 */
export function installWayToTabs(): void {
  const { push, navigate, replace, dismissTo } = router;
  const isAbove = (href: Href) => isTab(href) && router.canDismiss();
  const pressed =
    (open: typeof push): typeof push =>
    (href, options) => {
      if (isAbove(href)) requestShellTab(() => dismissTo(href, options));
      else open(href, options);
    };

  router.push = pressed(push);
  router.navigate = pressed(navigate);
  // A screen that gives up its own place has nothing left to ask.
  router.replace = (href, options) => (isAbove(href) ? dismissTo : replace)(href, options);
}
