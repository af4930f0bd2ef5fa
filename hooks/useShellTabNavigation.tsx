import { createContext, use, useEffect, useEffectEvent, useState, type ReactNode } from 'react';

/** Decides about a press on the tab row: `leave` goes on to the tab, now or later. */
export type ShellTabLeaveGuard = (leave: () => void) => void;

type ShellTabNavigation = {
  request: (leave: () => void) => void;
  register: (guard: ShellTabLeaveGuard) => () => void;
};

const ShellTabNavigationContext = createContext<ShellTabNavigation | null>(null);

function createShellTabNavigation(): ShellTabNavigation {
  let guard: ShellTabLeaveGuard | null = null;
  return {
    request: (leave) => (guard ? guard(leave) : leave()),
    register: (next) => {
      guard = next;
      return () => {
        // A later screen may have taken the place meanwhile.
        if (guard === next) guard = null;
      };
    },
  };
}

/** Lets one screen at a time answer for presses on the tab row under it. */
export function ShellTabNavigationProvider({ children }: { children: ReactNode }) {
  const [navigation] = useState(createShellTabNavigation);
  return <ShellTabNavigationContext value={navigation}>{children}</ShellTabNavigationContext>;
}

const leaveAtOnce = (leave: () => void) => leave();

export function useShellTabNavigation(): ShellTabNavigation['request'] {
  return use(ShellTabNavigationContext)?.request ?? leaveAtOnce;
}

/** While `active`, presses on the tab row go to `handler` instead of leaving the screen. */
export function useShellTabLeaveGuard(active: boolean, handler: ShellTabLeaveGuard): void {
  const navigation = use(ShellTabNavigationContext);
  const latestHandler = useEffectEvent(handler);
  useEffect(() => {
    if (!active || !navigation) return undefined;
    return navigation.register((leave) => latestHandler(leave));
  }, [active, navigation]);
}
