/** Inviting friends: whoever comes with a code and the one who gave it get wallet credit. Amounts are in centavos. */
import { apiClient } from '@/services/http/api-client.service';
import { isLostAnswer } from '@/services/http/lost-answer';
import { closePress, heldBefore, sendOrFind } from '@/services/http/send-or-find';
import { answerRecord } from '@/services/http/service-answer';
import { getWalletTransactions } from '@/services/payments/payments.service';
import {
  flag,
  givenList,
  givenNumber,
  givenText,
  id,
  lazy,
  number,
  record,
  type RecordOf,
} from '@/utils/record-fields';

const BASE = '/api/v1/referrals';

const codeRecord = lazy(() =>
  record({
    code: id(),
    /** What a friend gets. */
    refereeBonus: number(),
    /** What the owner of the code gets for each friend. */
    referrerBonus: number(),
  }),
);
export type ReferralCode = RecordOf<typeof codeRecord>;

const redemptionRecord = lazy(() =>
  record({
    id: id(),
    createdAt: givenText(),
    referrerCredited: flag(),
    referrerBonus: number(),
  }),
);
/** One friend who used the code. */
export type ReferralRedemption = RecordOf<typeof redemptionRecord>;

const historyRecord = lazy(() =>
  record({
    summary: record({ totalReferrals: givenNumber(), totalEarned: givenNumber() }),
    /** The latest ones, maybe not all. */
    redemptions: givenList(redemptionRecord()),
  }),
);
export type ReferralHistory = RecordOf<typeof historyRecord>;

export const getMyCode = async (): Promise<ReferralCode> =>
  answerRecord(await apiClient.get(`${BASE}/my-code`), codeRecord);

export const getMyReferrals = async (): Promise<ReferralHistory> =>
  answerRecord(await apiClient.get(`${BASE}/my-referrals`), historyRecord);

async function latestBonus(): Promise<string> {
  const { transactions } = await getWalletTransactions(1);
  const bonus = transactions.find(
    ({ kind, description, amount }) =>
      amount > 0 &&
      (kind === 'referral' || description?.trim().toLowerCase().startsWith('referral')),
  );
  return bonus?.id ?? '';
}

/** Takes a friend's code. A new bonus in the wallet proves that it was taken, whatever the answer said. */
export async function redeemCode(code: string): Promise<void> {
  const press = `use referral code ${code} after `;
  const before = await heldBefore(press, latestBonus);
  try {
    await sendOrFind({
      what: press + before,
      send: () => apiClient.post(`${BASE}/redeem`, { code }),
      find: async () => (await latestBonus()) !== before,
    });
  } catch (error) {
    // A refused code must not pass for taken at the next try, when a bonus has come for something else.
    if (!isLostAnswer(error)) closePress(press + before);
    throw error;
  }
}
