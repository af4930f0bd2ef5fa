import { z } from 'zod';

import { takeUpApproval } from '../../applications';
import { fullName } from '../../bookings';
import { type Call, Refusal, type Routes } from '../../routes';
import { acceptRefreshToken, addTokens, userOf } from '../../sessions';
import { readToken } from '../../tokens';

const text = z.string().trim().min(1);

const refresh = (roleRefresh: boolean) => (call: Call) => {
  const { refreshToken } = call.read(z.object({ refreshToken: z.string() }));
  const claims = readToken(refreshToken);
  const session = claims?.type === 'refresh' ? call.world.sessions.get(claims.sid) : undefined;
  const account = session && call.world.accounts.get(session.accountId);
  const isGood = claims !== null && claims.exp * 1000 > Date.now();
  if (!account || !isGood || !acceptRefreshToken(session, refreshToken)) {
    throw new Refusal(401, 'refresh_token_invalid', 'Sign in again to go on.');
  }
  takeUpApproval(call.world, account);
  // The token's own: an answer that told of the new role may have been lost.
  const previousRole = claims.role;
  const roleChanged = previousRole !== account.role;
  if (roleChanged && !roleRefresh)
    throw new Refusal(401, 'role_changed', 'Your account has changed.');
  const tokens = addTokens(call.world, session, account);
  return {
    data: { ...tokens, ...(roleChanged ? { roleChanged, role: account.role, previousRole } : {}) },
  };
};

/** The session after the sign-in, and the person behind it. */
export const sessionRoutes: Routes = {
  'POST /auth/refresh-token': refresh(false),

  'POST /auth/role-refresh': refresh(true),

  'POST /auth/logout': (call) => {
    const { refreshToken } = call.read(z.object({ refreshToken: z.string() }));
    const claims = readToken(refreshToken);
    if (claims) call.world.sessions.delete(claims.sid);
    return { data: { signedOut: true } };
  },

  'GET /auth/me': (call) => ({ data: userOf(call.account()) }),

  'PATCH /auth/me': (call) => {
    const account = call.account();
    const changes = call.read(
      z.object({
        firstName: text.max(100).optional(),
        lastName: text.max(100).optional(),
        email: z.string().optional(),
      }),
    );
    if (changes.firstName) account.firstName = changes.firstName;
    if (changes.lastName) account.lastName = changes.lastName;
    for (const booking of call.world.bookings.values())
      if (booking.customerId === account.id) booking.customerName = fullName(account);
    return { data: userOf(account) };
  },
};
