/** Suki: what a customer gets for booking the same Service Provider again. */
import { z } from 'zod';

import { apiClient } from '@/services/http/api-client.service';
import { answerList } from '@/services/http/service-answer';
import { readRecords } from '@/utils/records';

const count = z.number().catch(0);

const membershipSchema = z.object({
  id: z.string(),
  providerId: z.string(),
  providerName: z.string().catch(''),
  /** "new", "regular", "suki", "super_suki" or another. */
  tier: z.string().catch(''),
  pointsBalance: count,
  totalBookings: count,
  /** In centavos. */
  totalSpent: count,
  lastBookingAt: z.string().nullish().catch(undefined),
  /** In percent. */
  discount: z.number().nullish().catch(undefined),
});

/** A customer's standing with one Service Provider. */
export type SukiMembership = z.infer<typeof membershipSchema>;

const MEMBERSHIPS = '/api/v1/suki/memberships';

async function readMemberships(pageSize: number): Promise<SukiMembership[]> {
  const response = await apiClient.get(MEMBERSHIPS, { params: { page: 1, pageSize } });
  return readRecords(membershipSchema, answerList(response));
}

export const getMemberships = (): Promise<SukiMembership[]> => readMemberships(50);

/** From this many bookings on, Home counts a Service Provider among the customer's own. */
const HOME_MIN_BOOKINGS = 3;

export const getSukiProviders = async (): Promise<SukiMembership[]> =>
  (await readMemberships(10)).filter(({ totalBookings }) => totalBookings >= HOME_MIN_BOOKINGS);
