import { randomUUID } from 'node:crypto';

import { SPECIAL_CONTACTS } from './accounts';
import { takeUpApproval } from './applications';
import { Refusal } from './routes';
import { makeToken } from './tokens';
import type { Account, Session, World } from './world';

export const CODE_LIFETIME_MS = 5 * 60_000;
/** How long a proved contact opens the next step. */
export const PROOF_LIFETIME_SECONDS = 30 * 60;
const CODE_TRIES = 3;
const LOCKOUT_MS = 15 * 60_000;

/** The account as the app keeps it. */
export const userOf = ({ id, role, firstName, lastName, phone, email, avatarUrl }: Account) => ({
  id,
  role,
  firstName,
  lastName,
  phone,
  email,
  avatarUrl,
});

export function startSession(world: World, account: Account): Session {
  const session: Session = {
    id: randomUUID(),
    accountId: account.id,
    refreshTokens: [],
  };
  world.sessions.set(session.id, session);
  return session;
}

/** New tokens for a session. Those before them keep working: the answer may be lost on its way. */
export function addTokens(world: World, session: Session, account: Account) {
  const claims = { sub: account.id, sid: session.id, role: account.role };
  const { accessTokenSeconds, refreshTokenSeconds } = world.settings;
  const refreshToken = makeToken({ ...claims, type: 'refresh' }, refreshTokenSeconds);
  session.refreshTokens.push(refreshToken);
  return {
    accessToken: makeToken({ ...claims, type: 'access' }, accessTokenSeconds),
    refreshToken,
  };
}

/** Whether the token still renews the session. Whoever shows a new one has received it, which ends those before it. */
export function acceptRefreshToken(session: Session, refreshToken: string): boolean {
  const place = session.refreshTokens.indexOf(refreshToken);
  if (place > 0) session.refreshTokens = [refreshToken];
  return place >= 0;
}

export function signIn(world: World, account: Account, isNewUser = false) {
  takeUpApproval(world, account);
  return {
    ...addTokens(world, startSession(world, account), account),
    user: userOf(account),
    isNewUser,
  };
}

/** Notes that a code went out to a contact. `purpose` keeps a sign-in code from confirming a change of number. */
export function sendCode(world: World, purpose: string, contact: string): void {
  refuseLockedOut(contact);
  world.codes.set(`${purpose} ${contact}`, {
    sentAt: Date.now(),
    expiresAt: Date.now() + CODE_LIFETIME_MS,
    triesLeft: CODE_TRIES,
  });
}

/** The code that is still on its way to a contact, if any. */
export function pendingCode(world: World, purpose: string, contact: string) {
  const code = world.codes.get(`${purpose} ${contact}`);
  return code && code.expiresAt > Date.now() ? code : null;
}

/** Accepts the code once, or refuses it. `prefix` names the family of error codes, `status` that of a wrong code. */
export function acceptCode(
  world: World,
  {
    purpose,
    contact,
    code,
    prefix,
    status = 400,
  }: Record<'purpose' | 'contact' | 'code' | 'prefix', string> & { status?: number },
): void {
  refuseLockedOut(contact);
  const key = `${purpose} ${contact}`;
  const sent = pendingCode(world, purpose, contact);
  if (!sent)
    throw new Refusal(400, `${prefix}_not_found`, 'This code has run out. Ask for a new code.');
  if (code !== world.settings.signInCode) {
    sent.triesLeft -= 1;
    if (sent.triesLeft > 0) {
      const more = { remainingAttempts: sent.triesLeft };
      throw new Refusal(status, `${prefix}_incorrect`, "That code didn't work. Try again.", more);
    }
    world.codes.delete(key);
    throw new Refusal(
      400,
      `${prefix}_attempts_exhausted`,
      'That was too many tries for this code. Ask for a new code.',
    );
  }
  world.codes.delete(key);
}

export function refuseLockedOut(contact: string): void {
  if (contact === SPECIAL_CONTACTS.lockedOutPhone || contact === SPECIAL_CONTACTS.lockedOutEmail)
    throw lockedOut();
}

export const lockedOut = () =>
  new Refusal(429, 'too_many_attempts', 'Too many attempts. Try again later.', {
    lockoutEndsAt: new Date(Date.now() + LOCKOUT_MS).toISOString(),
    lockoutEndsAtReal: true,
  });

/** 428 until the call carries a captcha token. */
export function wantCaptcha(contact: string, captchaToken: string | undefined): void {
  const wanted =
    contact === SPECIAL_CONTACTS.wantsCaptchaPhone ||
    contact === SPECIAL_CONTACTS.wantsCaptchaEmail;
  if (wanted && !captchaToken)
    throw new Refusal(428, 'captcha_required', 'Please confirm that you are not a robot.');
}
