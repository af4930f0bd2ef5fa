import { z } from 'zod';

import { needEmail, needPhone } from '../contacts';
import { pausePayoutChanges } from '../payout-accounts';
import { missingFor } from '../requirements';
import { type Call, Refusal, type Routes } from '../routes';
import { addTokens, sendCode, startSession, acceptCode } from '../sessions';
import type { Account } from '../world';
import { bookingOf } from './requests';

const CONFIRMED_FOR_MS = 10 * 60_000;

/** Changing how one signs in needs the password again, when it wasn't typed a moment ago. */
function needConfirmed(call: Call, account: Account): void {
  if (account.sharedTestAccount) {
    throw new Refusal(
      403,
      'shared_test_account',
      "A shared test account's sign-in details can't be changed.",
    );
  }
  const confirmedAt = call.world.confirmedAt.get(account.id) ?? 0;
  if (Date.now() - confirmedAt < CONFIRMED_FOR_MS) return;
  const methods = account.password ? ['password'] : [];
  throw new Refusal(401, 'reauth_required', 'Confirm who you are first.', { methods });
}

const requestChange = (kind: 'phone' | 'email') => (call: Call) => {
  const account = call.account();
  const contact =
    kind === 'phone'
      ? needPhone(call.read(z.object({ phone: z.string() })).phone)
      : needEmail(call.read(z.object({ email: z.string() })).email);
  needConfirmed(call, account);
  if (call.world.accountWith(contact)) {
    throw new Refusal(
      409,
      `${kind}_taken`,
      `This ${kind === 'phone' ? 'number' : 'email'} is already in use.`,
    );
  }
  sendCode(call.world, `change ${account.id}`, contact);
  return { data: { [kind]: contact } };
};

const verifyChange = (kind: 'phone' | 'email') => (call: Call) => {
  const account = call.account();
  const body = call.read(
    z.object({ phone: z.string().optional(), email: z.string().optional(), code: z.string() }),
  );
  const contact = kind === 'phone' ? needPhone(body.phone ?? '') : needEmail(body.email ?? '');
  acceptCode(call.world, {
    purpose: `change ${account.id}`,
    contact,
    code: body.code,
    prefix: 'otp',
  });
  if (kind === 'phone') Object.assign(account, { phone: contact, phoneConfirmed: true });
  else Object.assign(account, { email: contact, emailConfirmed: true });
  pausePayoutChanges(call.world, account.id);
  // Signed out everywhere else.
  for (const session of call.world.sessions.values()) {
    if (session.accountId === account.id) call.world.sessions.delete(session.id);
  }
  return {
    data: {
      status: 'changed',
      ...addTokens(call.world, startSession(call.world, account), account),
    },
  };
};

export const accountRoutes: Routes = {
  'GET /account/sign-in': (call) => {
    const account = call.account();
    return {
      data: {
        phone: account.phone && account.phoneConfirmed ? { number: account.phone } : null,
        unconfirmedPhone: account.phoneConfirmed ? null : account.phone,
        email: account.email ? { address: account.email, confirmed: account.emailConfirmed } : null,
        waitingChange: null,
        sharedTestAccount: account.sharedTestAccount,
      },
    };
  },

  'GET /account/sign-in-methods': (call) => {
    const { connections, password, email, emailConfirmed, phone, phoneConfirmed } = call.account();
    return {
      data: {
        connections: connections.map((provider) => ({ provider })),
        available: {
          google: !connections.includes('google'),
          facebook: !connections.includes('facebook'),
        },
        hasPassword: password !== null,
        ...(email ? { email: { address: email, confirmed: emailConfirmed } } : {}),
        ...(phone ? { phone: { number: phone, confirmed: phoneConfirmed } } : {}),
        socialPasswordPrompt: connections.length > 0 && !password ? 'offer_once' : 'none',
      },
    };
  },

  'POST /account/sign-in/reauth/password': (call) => {
    const account = call.account();
    const { password } = call.read(z.object({ password: z.string() }));
    if (account.password !== password) {
      throw new Refusal(403, 'password_incorrect', "That password isn't right. Try again.");
    }
    call.world.confirmedAt.set(account.id, Date.now());
    return { data: { confirmed: true } };
  },

  'POST /account/sign-in/phone/confirm/request': (call) => {
    const account = call.account();
    const phone = needPhone(call.read(z.object({ phone: z.string() })).phone);
    const owner = call.world.accountWith(phone);
    if (owner && owner !== account)
      throw new Refusal(409, 'phone_taken', 'This number is already in use.');
    sendCode(call.world, `confirm ${account.id}`, phone);
    return { data: { phone } };
  },

  'POST /account/sign-in/phone/confirm/verify': (call) => {
    const account = call.account();
    const body = call.read(z.object({ phone: z.string(), code: z.string() }));
    const phone = needPhone(body.phone);
    acceptCode(call.world, {
      purpose: `confirm ${account.id}`,
      contact: phone,
      code: body.code,
      prefix: 'otp',
    });
    Object.assign(account, { phone, phoneConfirmed: true });
    return { data: { phone } };
  },

  'POST /account/sign-in/phone/change/request': requestChange('phone'),
  'POST /account/sign-in/phone/change/verify': verifyChange('phone'),
  'POST /account/sign-in/email/change/request': requestChange('email'),
  'POST /account/sign-in/email/change/verify': verifyChange('email'),

  // Changes are made at once here, so none is ever waiting.
  'DELETE /account/sign-in/waiting-change': (call) => {
    call.account();
    return { data: { cancelled: false } };
  },

  'GET /account/requirements': (call) => {
    const moment = z.enum(['send', 'accept', 'pay', 'apply', 'payout']).safeParse(call.query.for);
    if (!moment.success)
      throw new Refusal(400, 'invalid_request', 'Name what the details are for.');
    const booking = call.query.bookingId ? bookingOf(call, call.query.bookingId) : null;
    const address = booking ? (booking.address ?? '') : undefined;
    return { data: { missing: missingFor(call.account(), moment.data, address) } };
  },

  'POST /account/requirements/house-street': (call) => {
    const { bookingId, houseStreet } = call.read(
      z.object({ bookingId: z.string(), houseStreet: z.string().trim().min(5) }),
    );
    bookingOf(call, bookingId).address = houseStreet;
    return { data: { saved: true } };
  },

  'GET /account/profiles': (call) => ({ data: profilesOf(call, call.account()) }),

  'POST /account/profiles/switch': (call) => {
    const account = call.account();
    const { profileType } = call.read(z.object({ profileType: z.enum(['customer', 'provider']) }));
    if (!account.profiles.includes(profileType)) {
      throw new Refusal(409, 'no_such_profile', 'You have no such profile.');
    }
    account.activeProfile = profileType;
    return { data: profilesOf(call, account) };
  },
};

function profilesOf({ world }: Call, account: Account) {
  const business = world.providers.find(({ userId }) => userId === account.id)?.businessName;
  return {
    activeProfileType: account.activeProfile,
    profiles: account.profiles.map((profileType) => ({
      profileType,
      subtitle: profileType === 'provider' ? (business ?? null) : null,
      photoUrl: account.avatarUrl,
    })),
  };
}
