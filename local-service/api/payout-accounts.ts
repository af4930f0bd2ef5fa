import { z } from 'zod';

import {
  addAccount,
  businessOf,
  cancelChange,
  cancelPayout,
  channelsOf,
  confirmAccount,
  isPaused,
  lockPayouts,
  openChangeOf,
  payoutAccountsOf,
  refuseWhenStopped,
  sendAccountCode,
  shownAccount,
  shownCode,
  type PayoutAccount,
} from '../payout-accounts';
import { shownPayout, withdraw } from '../payouts';
import { type Answer, type Call, Refusal, type Routes } from '../routes';
import { selfOf } from './provider-profile/provider-self';

const Details = z.strictObject({
  method: z.enum(['gcash', 'maya', 'bank_instapay', 'bank_pesonet']),
  accountNumber: z.string().regex(/^\d{8,16}$/),
  accountName: z.string().min(2).max(120),
  bankCode: z.string().optional(),
});

/** The signed-in Service Provider and their payout accounts. */
function ownAccounts(call: Call) {
  selfOf(call);
  const owner = call.account();
  return { owner, accounts: payoutAccountsOf(call.world, owner.id) };
}

/** While only confirmed accounts are paid, nobody gets round them by typing one in. */
export function refuseTypedAccounts({ world: { settings } }: Call): void {
  if (settings.payoutSafety)
    throw new Refusal(409, 'saved_account_required', 'Add a payout account first.');
}

export function withdrawToActive(call: Call): Answer {
  const { owner, accounts } = ownAccounts(call);
  if (!z.object({ destinationId: z.string() }).safeParse(call.body).success)
    refuseTypedAccounts(call);
  const { amount, destinationId, expectedTransferFee } = call.read(
    z.strictObject({
      amount: z.number().int().positive(),
      destinationId: z.string(),
      expectedTransferFee: z.number().int().min(0),
    }),
  );
  refuseWhenStopped(accounts);
  const { active } = accounts;
  if (active?.id !== destinationId)
    throw new Refusal(409, 'payout_account_changed', "This account can't receive payouts.");
  const { method, accountNumber: destinationAccount } = active;
  const asked = { amount, method, destinationAccount, expectedTransferFee };
  return { status: 201, data: shownPayout(withdraw(call.world, owner.id, asked)) };
}

const nextStep = ({ status }: PayoutAccount) => {
  if (status === 'pending_staff_check') return 'staff_check';
  return status === 'pending_code' ? 'code' : 'none';
};

/** Where a Service Provider is paid while the service confirms each account. */
export const payoutAccountRoutes: Routes = {
  'GET /wallet/payout-destinations': (call) => {
    const { owner, accounts } = ownAccounts(call);
    const shown = (account: PayoutAccount | null) =>
      account && shownAccount(call.world, owner, account);
    return {
      data: {
        active: shown(accounts.active),
        openChange: shown(accounts.openChange),
        history: accounts.history.map(shown),
        payoutsLocked: accounts.isLocked,
        contactChangePauseUntil: isPaused(accounts)
          ? new Date(accounts.pausedUntil).toISOString()
          : null,
        payeeName: `${owner.firstName} ${owner.lastName}`,
        businessName: businessOf(call.world, owner),
        codeChannels: channelsOf(owner).map(({ channel, sentTo }) => ({ channel, sentTo })),
      },
    };
  },

  'POST /wallet/payout-destinations': (call) => {
    const { owner } = ownAccounts(call);
    const { bankCode = null, ...details } = call.read(Details);
    const key = call.headers['idempotency-key'];
    if (typeof key !== 'string' || !key)
      throw new Refusal(400, 'idempotency_key_missing', 'Send an Idempotency-Key.');
    const account = addAccount(call.world, owner, { ...details, bankCode }, key);
    return {
      status: 201,
      data: {
        destination: shownAccount(call.world, owner, account),
        next: nextStep(account),
        ...(account.status === 'pending_code' ? shownCode(call.world, owner, account) : {}),
      },
    };
  },

  'POST /wallet/payout-destinations/:id/send-code': (call) => {
    const { owner, accounts } = ownAccounts(call);
    const { channel } = call.read(z.object({ channel: z.enum(['sms', 'email']).optional() }));
    const account = openChangeOf(accounts, call.params.id);
    sendAccountCode(call.world, owner, account, channel);
    return { data: shownCode(call.world, owner, account) };
  },

  'POST /wallet/payout-destinations/:id/verify': (call) => {
    const { owner, accounts } = ownAccounts(call);
    const { code } = call.read(z.object({ code: z.string() }));
    const account = openChangeOf(accounts, call.params.id);
    confirmAccount(call.world, owner, account, code);
    return { data: { destination: shownAccount(call.world, owner, account) } };
  },

  'DELETE /wallet/payout-destinations/:id': (call) => {
    cancelChange(ownAccounts(call).accounts, call.params.id);
    return { data: null };
  },

  'POST /wallet/payouts/lock': (call) => {
    const { owner } = ownAccounts(call);
    const { destinationId } = call.read(
      z.object({ destinationId: z.string().optional(), payoutId: z.string().optional() }),
    );
    lockPayouts(call.world, owner.id, destinationId);
    return { data: { payoutsLocked: true } };
  },

  'POST /wallet/payouts/:id/cancel': (call) => {
    cancelPayout(call.world, ownAccounts(call).owner.id, call.params.id);
    return { data: null };
  },
};
