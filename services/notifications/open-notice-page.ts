import { useQueryClient } from '@tanstack/react-query';
import { useGlobalSearchParams, usePathname, useRouter } from 'expo-router';
import { useCallback, useEffect, useRef } from 'react';

import { Routes } from '@/constants/routes';
import { switchSideTo } from '@/services/account/switch-side';
import { markInFront } from '@/utils/heard';
import { firstRouteValue } from '@/utils/route-params';

type ScreenInFront = { pathname: string; params: Readonly<Record<string, unknown>> };

/** Whether that screen shows what the page names. It may know more of it, as which Service Provider a chat is with. */
function isInFront(page: string, { pathname, params }: ScreenInFront): boolean {
  const [path, query] = page.split('?');
  return (
    path === pathname &&
    [...new URLSearchParams(query)].every(
      ([name, value]) => firstRouteValue(params[name]) === value,
    )
  );
}

/**
 * Opens the page of a notice that was tapped, wherever that was. The one in front stays as it is: a second copy over it
 * would hide what somebody is writing there. It only shows what the live connection may have missed.
 */
export function useOpenNoticePage(): (page: string) => void {
  const router = useRouter();
  const queryClient = useQueryClient();
  const pathname = usePathname();
  const params = useGlobalSearchParams();
  // The page is looked for before it is opened, and people go on meanwhile.
  const front = useRef<ScreenInFront>({ pathname, params });
  useEffect(() => {
    front.current = { pathname, params };
  });
  return useCallback(
    (page) => {
      if (isInFront(page, front.current)) return markInFront(queryClient);
      // One joins a team as a customer: the page, which belongs to neither side, turns away whoever is on the other.
      if (page === Routes.STAFF.INVITES)
        switchSideTo('customer', () => {
          router.back();
          return true;
        });
      router.push(page);
    },
    [router, queryClient],
  );
}
