import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import { SPECIAL_CONTACTS } from '../../accounts';
import { needEmail, needPhone } from '../../contacts';
import { Refusal, type Routes } from '../../routes';
import {
  pendingCode,
  refuseLockedOut,
  sendCode,
  signIn,
  acceptCode,
  CODE_LIFETIME_MS,
  PROOF_LIFETIME_SECONDS,
  wantCaptcha,
} from '../../sessions';
import { PASSWORD_LENGTH, PASSWORD_RULES } from './passwords';

const EMAIL_COOLDOWN_MS = 30_000;

const text = z.string().trim().min(1);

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
    const signupToken = call.world.addProof({ purpose: 'sign-up', contact });
    return {
      data: {
        status: 'needs_account',
        email: contact,
        signupToken,
        signupExpiresInSeconds: PROOF_LIFETIME_SECONDS,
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

  'POST /auth/recovery/request': (call) => {
    call.world.recoveryRequests.push(call.read(z.looseObject({ fullName: text })));
    return { status: 202, data: { received: true } };
  },
};
