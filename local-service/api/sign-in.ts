import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import { SPECIAL_CONTACTS } from '../accounts';
import { needContact, needEmail, needPhone } from '../contacts';
import { type Call, Refusal, type Routes } from '../routes';
import {
  lockedOut,
  pendingCode,
  refuseLockedOut,
  rotateTokens,
  sendCode,
  signIn,
  acceptCode,
  userOf,
  wantCaptcha,
} from '../sessions';
import { readToken } from '../tokens';

const EMAIL_COOLDOWN_MS = 30_000;
const CODE_LIFETIME_MS = 5 * 60_000;
const TOKEN_LIFETIME_SECONDS = 30 * 60;
const PASSWORD_TRIES = 5;
const PASSWORD_RULES = ['At least 8 characters', 'Not your name, number or email'];
const PASSWORD_LENGTH = { minLength: 8, maxLength: 72 };

const text = z.string().trim().min(1);

const refresh = (roleRefresh: boolean) => (call: Call) => {
  const { refreshToken } = call.read(z.object({ refreshToken: z.string() }));
  const claims = readToken(refreshToken);
  const session = claims?.type === 'refresh' ? call.world.sessions.get(claims.sid) : undefined;
  const account = session && call.world.accounts.get(session.accountId);
  const current =
    session?.refreshToken === refreshToken ||
    (session?.replaced?.refreshToken === refreshToken && session.replaced.until > Date.now());
  if (!claims || !account || !current || claims.exp * 1000 <= Date.now()) {
    throw new Refusal(401, 'refresh_token_invalid', 'Sign in again to go on.');
  }
  const previousRole = session.role;
  const roleChanged = previousRole !== account.role;
  if (roleChanged && !roleRefresh)
    throw new Refusal(401, 'role_changed', 'Your account has changed.');
  const tokens = rotateTokens(call.world, session, account);
  return {
    data: { ...tokens, ...(roleChanged ? { roleChanged, role: account.role, previousRole } : {}) },
  };
};

export const signInRoutes: Routes = {
  'GET /auth/methods': ({ world }) => ({
    data: {
      phoneOtp: {
        enabled: true,
        supported: true,
        testNumbers: false,
        channels: {
          sms: { enabled: true, status: 'live' },
          whatsapp: { enabled: true, status: 'live' },
        },
      },
      emailCode: {
        enabled: true,
        codeLength: world.settings.signInCode.length,
        validForMs: CODE_LIFETIME_MS,
        resendCooldownMs: EMAIL_COOLDOWN_MS,
      },
      social: { google: { enabled: true }, facebook: { enabled: true } },
      support: { email: 'help@example.com' },
      password: {
        enabled: true,
        ...PASSWORD_LENGTH,
        rules: PASSWORD_RULES,
        reset: { phone: { enabled: true }, email: { enabled: true }, testNumbers: false },
      },
    },
  }),

  'POST /auth/send-otp': (call) => {
    const body = call.read(
      z.object({
        phone: text,
        captchaToken: z.string().optional(),
        channel: z.enum(['sms', 'whatsapp']).optional(),
      }),
    );
    const phone = needPhone(body.phone);
    refuseLockedOut(phone);
    wantCaptcha(phone, body.captchaToken);
    if (body.channel === 'whatsapp' && phone === SPECIAL_CONTACTS.notOnWhatsAppPhone) {
      throw new Refusal(
        422,
        'phone_not_on_whatsapp',
        "This number isn't on WhatsApp. Ask for a text instead.",
      );
    }
    sendCode(call.world, 'sign-in', phone);
    return { data: { channel: body.channel ?? 'sms' } };
  },

  'POST /auth/verify-otp': (call) => {
    const body = call.read(z.object({ phone: text, code: z.string() }));
    const contact = needPhone(body.phone);
    acceptCode(call.world, {
      purpose: 'sign-in',
      contact,
      code: body.code,
      prefix: 'otp',
      status: 401,
    });
    const known = call.world.accountWith(contact);
    return { data: signIn(call.world, known ?? call.world.addAccount({ phone: contact }), !known) };
  },

  'POST /auth/email-code/request': (call) => {
    const body = call.read(z.object({ email: text, captchaToken: z.string().optional() }));
    const email = needEmail(body.email);
    refuseLockedOut(email);
    wantCaptcha(email, body.captchaToken);
    const pending = pendingCode(call.world, 'sign-in', email);
    const waitMs = pending ? pending.sentAt + EMAIL_COOLDOWN_MS - Date.now() : 0;
    if (pending && waitMs > 0) {
      const more = {
        codePending: true,
        expiresInMs: pending.expiresAt - Date.now(),
        retryAfterMs: waitMs,
      };
      throw new Refusal(429, 'email_code_pending', 'We sent you a code a moment ago.', more);
    }
    sendCode(call.world, 'sign-in', email);
    return {
      data: {
        challengeId: randomUUID(),
        resent: Boolean(pending),
        expiresInMs: CODE_LIFETIME_MS,
        resendInMs: EMAIL_COOLDOWN_MS,
        validForMs: CODE_LIFETIME_MS,
        message: 'We sent you a code.',
        delivery: 'accepted',
      },
    };
  },

  'POST /auth/email-code/verify': (call) => {
    const body = call.read(z.object({ email: text, code: z.string() }));
    const contact = needEmail(body.email);
    acceptCode(call.world, { purpose: 'sign-in', contact, code: body.code, prefix: 'email_code' });
    const account = call.world.accountWith(contact);
    if (account) return { data: { status: 'signed_in', ...signIn(call.world, account) } };
    const signupToken = call.world.addProof(
      { purpose: 'sign-up', contact },
      TOKEN_LIFETIME_SECONDS,
    );
    return {
      data: {
        status: 'needs_account',
        email: contact,
        signupToken,
        signupExpiresInSeconds: TOKEN_LIFETIME_SECONDS,
        phoneRequired: true,
      },
    };
  },

  'POST /auth/email-code/complete-signup': (call) => {
    const body = call.read(
      z.object({ signupToken: text, firstName: text, lastName: text, phone: text }),
    );
    const proof = call.world.proof('sign-up', body.signupToken);
    if (!proof)
      throw new Refusal(
        410,
        'signup_token_expired',
        'This took too long. Start again for a new code.',
      );
    const phone = needPhone(body.phone);
    if (call.world.accountWith(phone)) {
      throw new Refusal(
        409,
        'phone_taken',
        'This mobile number has an account already. Sign in with it instead.',
      );
    }
    call.world.proofs.delete(body.signupToken);
    const { firstName, lastName } = body;
    const account = call.world.addAccount({
      email: proof.contact,
      phone,
      phoneConfirmed: false,
      firstName,
      lastName,
    });
    return { data: signIn(call.world, account, true) };
  },

  'POST /auth/password/sign-in': (call) => {
    const body = call.read(
      z.object({ identifier: text, password: z.string(), captchaToken: z.string().optional() }),
    );
    const { contact } = needContact(body.identifier);
    refuseLockedOut(contact);
    wantCaptcha(contact, body.captchaToken);
    const failures = call.world.passwordFailures.get(contact) ?? 0;
    if (failures >= PASSWORD_TRIES) throw lockedOut();
    const account = call.world.accountWith(contact);
    if (!account?.password || account.password !== body.password) {
      call.world.passwordFailures.set(contact, failures + 1);
      throw new Refusal(
        401,
        'sign_in_refused',
        "Those details don't match. Check them and try again.",
      );
    }
    call.world.passwordFailures.delete(contact);
    return { data: signIn(call.world, account) };
  },

  'POST /auth/proof/request': (call) => {
    const { identifier } = call.read(z.object({ identifier: text, intent: z.string() }));
    const { kind, contact } = needContact(identifier);
    sendCode(call.world, 'password', contact);
    const message = `If we can send a code to this ${kind === 'email' ? 'email' : 'number'}, it's on its way.`;
    return { data: { message, codeValidMs: CODE_LIFETIME_MS } };
  },

  'POST /auth/proof/verify': (call) => {
    const body = call.read(z.object({ identifier: text, code: z.string() }));
    const { contact } = needContact(body.identifier);
    acceptCode(call.world, { purpose: 'password', contact, code: body.code, prefix: 'otp' });
    return {
      data: {
        passwordToken: call.world.addProof(
          { purpose: 'password', contact },
          TOKEN_LIFETIME_SECONDS,
        ),
        hasAccount: Boolean(call.world.accountWith(contact)),
        expiresInMs: TOKEN_LIFETIME_SECONDS * 1000,
        passwordRules: PASSWORD_RULES,
      },
    };
  },

  'POST /auth/password/set': (call) => {
    const { token, newPassword } = call.read(z.object({ token: text, newPassword: z.string() }));
    const proof = call.world.proof('password', token);
    if (!proof) {
      throw new Refusal(
        410,
        'password_token_invalid',
        'This step timed out. Ask for a new code and try again.',
      );
    }
    const { contact } = proof;
    const known = call.world.accountWith(contact);
    const personal = [contact, known?.firstName, known?.lastName].map((part) =>
      part?.toLowerCase(),
    );
    const tooShort = newPassword.length < PASSWORD_LENGTH.minLength;
    if (
      tooShort ||
      newPassword.length > PASSWORD_LENGTH.maxLength ||
      personal.includes(newPassword.toLowerCase())
    ) {
      const message = tooShort ? 'Use at least 8 characters.' : 'Choose another password.';
      throw new Refusal(422, 'password_rules_not_met', message);
    }
    call.world.proofs.delete(token);
    const account =
      known ??
      call.world.addAccount(contact.includes('@') ? { email: contact } : { phone: contact });
    account.password = newPassword;
    call.world.passwordFailures.delete(contact);
    return { data: signIn(call.world, account, !known) };
  },

  'POST /auth/recovery/request': (call) => {
    call.world.recoveryRequests.push(call.read(z.looseObject({ fullName: text })));
    return { status: 202, data: { received: true } };
  },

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
    return { data: userOf(account) };
  },
};
