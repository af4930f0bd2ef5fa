import { z } from 'zod';

import { needContact } from '../../contacts';
import { Refusal, type Routes } from '../../routes';
import {
  acceptCode,
  CODE_LIFETIME_MS,
  lockedOut,
  PROOF_LIFETIME_SECONDS,
  refuseLockedOut,
  sendCode,
  signIn,
  wantCaptcha,
} from '../../sessions';

export const PASSWORD_RULES = ['At least 8 characters', 'Not your name, number or email'];
export const PASSWORD_LENGTH = { minLength: 8, maxLength: 72 };
const PASSWORD_TRIES = 5;

const text = z.string().trim().min(1);

/** Signing in with a password, and getting a new one with a code. */
export const passwordRoutes: Routes = {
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
        passwordToken: call.world.addProof({ purpose: 'password', contact }),
        hasAccount: Boolean(call.world.accountWith(contact)),
        expiresInMs: PROOF_LIFETIME_SECONDS * 1000,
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
    const refuse = (message: string) => new Refusal(422, 'password_rules_not_met', message);
    const { minLength, maxLength } = PASSWORD_LENGTH;
    if (newPassword.length < minLength) throw refuse(`Use at least ${minLength} characters.`);
    if (newPassword.length > maxLength) throw refuse(`Use at most ${maxLength} characters.`);
    if (personal.includes(newPassword.toLowerCase())) throw refuse('Choose another password.');
    call.world.proofs.delete(token);
    const account =
      known ??
      call.world.addAccount(contact.includes('@') ? { email: contact } : { phone: contact });
    account.password = newPassword;
    call.world.passwordFailures.delete(contact);
    return { data: signIn(call.world, account, !known) };
  },
};
