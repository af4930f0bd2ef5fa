import { useLayoutEffect, useRef } from 'react';

import {
  applicationStoreFields,
  type ApplicationFields,
} from '@/services/onboarding/application-draft.service';
import {
  isApplicationLeaseCurrent,
  leaseOf,
  useApplicationSession,
} from '@/services/onboarding/application-session.store';
import { useOnboardingStore } from '@/services/onboarding/onboarding.store';

/**
 * Puts what was typed on a step into the form when another screen takes its place, so that it is there again afterwards.
 * Not once the application was sent, started over or left with its account: old answers would come back to life.
 */
export function useKeepTypedAnswers(fields: ApplicationFields): void {
  const newest = useRef(fields);
  useLayoutEffect(() => {
    newest.current = fields;
  });
  useLayoutEffect(() => {
    const lease = leaseOf(useApplicationSession.getState());
    return () => {
      if (lease && isApplicationLeaseCurrent(lease))
        useOnboardingStore.getState().patch(applicationStoreFields(newest.current));
    };
  }, []);
}
