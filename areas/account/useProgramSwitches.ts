import { useQuery } from '@tanstack/react-query';

import { clientConfigQuery } from '@/hooks/useClientConfig';
import { fieldsOf, isRecord } from '@/utils/records';

/** In whole pesos. */
type ReferralOffer = {
  referrerRewardPhp: number;
  refereeRewardPhp: number;
  minCompletedBookingPhp: number;
};

type ProgramValues = {
  referralProgramEnabled: boolean;
  sukiProgramEnabled: boolean;
  rewardsPromosEnabled: boolean;
  referralOffer: ReferralOffer | null;
};

export type ProgramSwitches = ProgramValues & { status: 'loading' | 'ready' };

/** A programme runs only when the service says so. */
export function resolveProgramSwitches(record?: unknown): ProgramValues {
  const config = fieldsOf(record);
  const { referralOffer: offer } = config;
  return {
    referralProgramEnabled: config.referralProgramEnabled === true,
    sukiProgramEnabled: config.sukiProgramEnabled === true,
    rewardsPromosEnabled: config.rewardsPromosEnabled === true,
    referralOffer: isRecord(offer) ? readOffer(offer) : null,
  };
}

const ALL_OFF = resolveProgramSwitches();

export function useProgramSwitches(): ProgramSwitches {
  const { data, isFetched } = useQuery({ ...clientConfigQuery, select: resolveProgramSwitches });
  return { ...(data ?? ALL_OFF), status: data || isFetched ? 'ready' : 'loading' };
}

function readOffer(offer: Record<string, unknown>): ReferralOffer {
  return {
    referrerRewardPhp: pesos(offer.referrerRewardPhp, 100),
    refereeRewardPhp: pesos(offer.refereeRewardPhp, 100),
    minCompletedBookingPhp: pesos(offer.minCompletedBookingPhp, 500),
  };
}

function pesos(value: unknown, fallback: number): number {
  const amount = Number(value ?? fallback);
  return Number.isFinite(amount) ? amount : fallback;
}
