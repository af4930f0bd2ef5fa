import { createContext, use, useEffect, useEffectEvent, type ReactNode } from 'react';

/** Decides about a press that leads to a tab: `leave` goes on to the tab, now or later. */
export type ShellTabLeaveGuard = (leave: () => void) => void;

type ShellTabNavigation = {
  request: (leave: () => void) => void;
  register: (guard: ShellTabLeaveGuard) => () => void;
};

/** Of the screen in front; there is never more than one. */
let guard: ShellTabLeaveGuard | null = null;

const shellTabNavigation: ShellTabNavigation = {
  request: (leave) => (guard ? guard(leave) : leave()),
  register: (next) => {
    guard = next;
    return () => {
      // A later screen may have taken the place meanwhile.
      if (guard === next) guard = null;
    };
  },
};

/** For a press that comes from outside of the shell, as on a notice over the screen. */
export const requestShellTab = shellTabNavigation.request;

const ShellTabNavigationContext = createContext<ShellTabNavigation | null>(null);

/** Lets one screen at a time answer for presses that would take it away for a tab. */
export function ShellTabNavigationProvider({ children }: { children: ReactNode }) {
  return (
    <ShellTabNavigationContext value={shellTabNavigation}>{children}</ShellTabNavigationContext>
  );
}

const leaveAtOnce = (leave: () => void) => leave();

export function useShellTabNavigation(): ShellTabNavigation['request'] {
  return use(ShellTabNavigationContext)?.request ?? leaveAtOnce;
}

/** While `active`, presses that lead to a tab go to `handler` instead of leaving the screen. */
export function useShellTabLeaveGuard(active: boolean, handler: ShellTabLeaveGuard): void {
  const navigation = use(ShellTabNavigationContext);
  const latestHandler = useEffectEvent(handler);
  useEffect(() => {
    if (!active || !navigation) return undefined;
    return navigation.register((leave) => latestHandler(leave));
  }, [active, navigation]);
}
