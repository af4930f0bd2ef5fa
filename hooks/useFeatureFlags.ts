import { useQuery } from '@tanstack/react-query';

import { clientConfigQuery } from '@/hooks/useClientConfig';
import { fieldsOf } from '@/utils/records';

type FeatureFlags = {
  promoRedemptionEnabled: boolean;
  abTestingEnabled: boolean;
  businessContractBookingEnabled: boolean;
};

/** A feature is off unless the service names it. */
export function resolveFeatureFlags(record?: unknown): FeatureFlags {
  const flags = fieldsOf(fieldsOf(record).featureFlags);
  return {
    promoRedemptionEnabled: flags.promoRedemptionEnabled === true,
    abTestingEnabled: flags.abTestingEnabled === true,
    businessContractBookingEnabled: flags.businessContractBookingEnabled === true,
  };
}

const ALL_OFF = resolveFeatureFlags();

export function useFeatureFlags(): FeatureFlags {
  return useQuery({ ...clientConfigQuery, select: resolveFeatureFlags }).data ?? ALL_OFF;
}
