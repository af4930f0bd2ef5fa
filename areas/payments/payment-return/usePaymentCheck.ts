import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { outcomeOf, type PaymentOutcome } from '@/areas/payments/payment-return/outcome';
import { hostedPaymentReceived } from '@/services/bookings/booking.cache';
import { getPaymentAttempt, type PaymentAttempt } from '@/services/payments/payments.service';
import { useAuthStore } from '@/services/session/auth.store';

export const MOST_CHECKS = 8;
const BETWEEN_CHECKS_MS = 1500;

type Standing = {
  outcome: PaymentOutcome;
  /** The number of the check, from 1 on. */
  check: number;
  /** The last that was read; a check that fails leaves it. */
  attempt: PaymentAttempt | null;
};

/** Asks what became of a payment until it is settled, a few times at most. */
export function usePaymentCheck(reference: string, wasLeft: boolean) {
  const queryClient = useQueryClient();
  const [standing, setStanding] = useState<Standing>({
    outcome: reference ? 'confirming' : 'missing',
    check: 1,
    attempt: null,
  });
  const [run, setRun] = useState(1);
  const isSignedIn = useAuthStore((state) => state.isAuthenticated);

  useEffect(() => {
    if (!reference || !isSignedIn) return;
    let isOver = false;
    let next: ReturnType<typeof setTimeout> | undefined;

    const look = async (check: number) => {
      const attempt = await getPaymentAttempt(reference).catch(() => null);
      if (isOver) return;
      if (!attempt) {
        // Whoever closed the page may have paid before: without an answer nothing is called cancelled.
        setStanding((last) => ({ ...last, outcome: 'error' }));
        return;
      }
      const outcome = outcomeOf(attempt, { wasLeft, isLast: check === MOST_CHECKS });
      setStanding({ outcome, check, attempt });
      if (outcome === 'received') void hostedPaymentReceived(queryClient, attempt.bookingId);
      if (outcome !== 'confirming') return;
      next = setTimeout(() => {
        setStanding((last) => ({ ...last, check: check + 1 }));
        void look(check + 1);
      }, BETWEEN_CHECKS_MS);
    };

    void look(1);
    return () => {
      isOver = true;
      clearTimeout(next);
    };
  }, [isSignedIn, queryClient, reference, run, wasLeft]);

  return {
    ...standing,
    outcome: reference && !isSignedIn ? 'signed_out' : standing.outcome,
    checkAgain: () => {
      setStanding((last) => ({ ...last, outcome: 'confirming', check: 1 }));
      setRun((last) => last + 1);
    },
  };
}
