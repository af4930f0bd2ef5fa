/** Suki: what a customer gets for booking the same Service Provider again. */
import { z } from 'zod';

import { apiClient } from '@/services/http/api-client.service';
import { closePress, heldBefore, openPresses, sendOrFind } from '@/services/http/send-or-find';
import { answerList, answerRecord } from '@/services/http/service-answer';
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

const tierSchema = z.object({
  /** As in a membership's `tier`. */
  name: z.string(),
  minBookings: count,
  /** In percent. */
  discount: count,
  pointsMultiplier: z.number().catch(1),
});

export type SukiTier = z.infer<typeof tierSchema>;

const customerSchema = z.object({
  id: z.string(),
  customerId: z.string(),
  customerName: z.string().catch(''),
  tier: z.string().catch(''),
  discount: count,
  totalBookings: count,
  /** In centavos. */
  totalSpent: count,
  lastBookingAt: z.string().nullish().catch(undefined),
});

/** A customer who comes back, as the Service Provider sees them. */
export type SukiCustomer = z.infer<typeof customerSchema>;

const redeemSchema = z.object({
  /** In centavos. */
  amountCredited: z.number(),
  remainingPoints: z.number(),
});

/** Where the service's answer was lost, nobody knows how much came in. */
type SukiRedeemResult = Partial<z.infer<typeof redeemSchema>> & { remainingPoints: number };

const BASE = '/api/v1/suki';
const MOST = 50;

async function readMemberships(pageSize: number): Promise<SukiMembership[]> {
  const response = await apiClient.get(`${BASE}/memberships`, { params: { page: 1, pageSize } });
  return readRecords(membershipSchema, answerList(response));
}

export const getMemberships = (): Promise<SukiMembership[]> => readMemberships(MOST);

/** From this many bookings on, Home counts a Service Provider among the customer's own. */
const HOME_MIN_BOOKINGS = 3;

export const getSukiProviders = async (): Promise<SukiMembership[]> =>
  (await readMemberships(10)).filter(({ totalBookings }) => totalBookings >= HOME_MIN_BOOKINGS);

export const getTiers = async (): Promise<SukiTier[]> =>
  readRecords(tierSchema, answerList(await apiClient.get(`${BASE}/tiers`)));

export async function getProviderSukiCustomers(): Promise<SukiCustomer[]> {
  const params = { page: 1, pageSize: MOST };
  const response = await apiClient.get(`${BASE}/provider-customers`, { params });
  return readRecords(customerSchema, answerList(response));
}

async function pointsLeft(membershipId: string): Promise<number> {
  const membership = (await getMemberships()).find(({ id }) => id === membershipId);
  if (!membership) throw new Error('This membership could not be found.');
  return membership.pointsBalance;
}

/** Turns points into money in the wallet, once: when fewer are left than before, the press was carried out. */
export async function redeemPoints(
  membershipId: string,
  points: number,
): Promise<SukiRedeemResult> {
  const ofMembership = `redeem Suki points of ${membershipId}: `;
  const press = `${ofMembership}${points} from `;
  const before = await heldBefore(press, async () => {
    const left = await pointsLeft(membershipId);
    forgetVainTries(ofMembership, left);
    return String(left);
  });
  return sendOrFind<SukiRedeemResult, SukiRedeemResult>({
    what: press + before,
    send: async () =>
      answerRecord(
        await apiClient.post(`${BASE}/redeem`, { membershipId, points }),
        () => redeemSchema,
      ),
    find: async () => {
      const remainingPoints = await pointsLeft(membershipId);
      return remainingPoints <= Number(before) - points && { remainingPoints };
    },
  });
}

/** Tries with another number that have taken no points: those that go next would pass for theirs. */
function forgetVainTries(ofMembership: string, left: number): void {
  for (const press of openPresses(ofMembership)) {
    const [points = 0, before = 0] = press.slice(ofMembership.length).split(' from ').map(Number);
    if (left > before - points) closePress(press);
  }
}
