import { type Href, useRoute, useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { useBackButton } from '@/hooks/useBackButton';
import { useCloseAbove } from '@/hooks/useCloseAbove';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { askScreenInFront, type Leave, useShellTabLeaveGuard } from '@/hooks/useShellTabNavigation';
import { safeBack } from '@/utils/safe-back';

/** How to come back to each form that somebody has begun, by its address. */
const begunForms = new Map<string, () => void>();

/**
 * A link to a form that was begun comes back to it, and opens no second one over it. Only to the latest: coming back
 * further would close that one.
 */
export function comeBackToForm(href: Href): boolean {
  const [address, comeBack] = [...begunForms].at(-1) ?? [];
  if (address !== JSON.stringify(href)) return false;
  comeBack?.();
  return true;
}

type UnsentForm = {
  /** As links to it have it. */
  address: Href;
  /** Something would be lost. */
  isBegun: boolean;
  /** Nothing of it can be sent just now, so nobody asks, but a link to it comes back to what stands there. */
  isOnHold?: boolean;
  /** Where back leads: the page for whoever has no previous screen, or what closes a form that is a part of its screen. */
  back: string | (() => void);
  /** Lets go of what is held of tries that failed: whoever gave it up doesn't find it again. */
  forget: () => void;
};

/** A form that is kept nowhere: every way out of it asks first, also a tab that is pressed on a screen over it. */
export function useUnsentForm({ address, isBegun, isOnHold = false, back, forget }: UnsentForm) {
  const router = useRouter();
  const closeAbove = useCloseAbove();
  const { key: routeKey } = useRoute();
  const formKey = JSON.stringify(address);
  const isFocused = useScreenFocused();
  const [leave, setLeave] = useState<Leave | null>(null);
  const leaving = useOneAtATime();

  const ask = (goOn: Leave) => setLeave(() => goOn);
  const leaveFor = (goOn: Leave) => (isBegun ? ask(goOn) : goOn());
  const isPart = typeof back === 'function';
  const goBack = () => leaveFor(isPart ? back : () => safeBack(router, back));
  const comeBack = () => void closeAbove(routeKey);

  useBackButton(isBegun || isPart ? goBack : null);
  useShellTabLeaveGuard(isBegun && isFocused, ask);
  // Begun or not, from the moment that it is covered: of forms that lie over one another the upper one is asked first.
  const comeBackAndAsk = (goOn: Leave) => {
    if (isBegun) comeBack();
    return leaveFor(goOn);
  };
  useShellTabLeaveGuard(!isFocused, comeBackAndAsk, 'behind');

  const open = useEffectEvent(() => {
    if (!isFocused) askScreenInFront(comeBack);
  });
  const isFilled = isBegun || isOnHold;
  const wasFilled = useRef(false);
  useEffect(() => {
    if (!isFilled) return undefined;
    wasFilled.current = true;
    const comeBackHere = () => open();
    begunForms.set(formKey, comeBackHere);
    return () => {
      if (begunForms.get(formKey) === comeBackHere) begunForms.delete(formKey);
    };
  }, [formKey, isFilled]);

  // Whoever has emptied it isn't asked, and finds nothing of it either.
  const end = useEffectEvent(() => {
    if (wasFilled.current && !isFilled) forget();
  });
  useEffect(() => () => end(), []);

  return {
    back: goBack,
    /** For a button of the form that leads elsewhere. */
    leaveFor,
    /** For the question that is asked then. */
    question: {
      visible: leave !== null && isFocused,
      loading: leaving.isBusy,
      onCancel: () => setLeave(null),
      onConfirm: () =>
        void leaving.run(async () => {
          forget();
          await leave?.();
          setLeave(null);
        }),
    },
  };
}
