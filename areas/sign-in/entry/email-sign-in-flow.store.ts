import { create } from 'zustand';

import type { SignInMode } from '@/areas/sign-in/entry/phone-sign-in-flow.store';
import type { EmailCodeReceipt } from '@/services/sign-in/sign-in.service';

export const DEFAULT_EMAIL_CODE_LENGTH = 6;
const MIN_CODE_LENGTH = 4;
const MAX_CODE_LENGTH = 10;

/** One sign-in by e-mailed code, from the address to the session or the new account. Times are the device's. */
type EmailSignInFlow = {
  email: string | null;
  mode: SignInMode;
  codeLength: number;
  expiresAt: number;
  /** The earliest moment to ask for another code. */
  resendAt: number;
  /** Set when the address has no account yet: completes a new one. */
  signupToken: string | null;
  signupExpiresAt: number;
  /** Whether the new account needs names and a mobile number. */
  phoneRequired: boolean;
  /** The service could not tell whether the mail went out. */
  deliveryUncertain: boolean;
  /** An earlier request sent the code, and it still works. */
  alreadySent: boolean;
};

type Receipt = Pick<EmailCodeReceipt, 'expiresInMs' | 'resendInMs'> &
  Partial<Pick<EmailCodeReceipt, 'delivery'>>;

type EmailSignInFlowActions = {
  start: (
    email: string,
    mode: SignInMode,
    receipt: Receipt,
    options?: { codeLength?: number; alreadySent?: boolean },
  ) => void;
  update: (receipt: Receipt) => void;
  needsAccount: (
    signupToken: string,
    signupExpiresInSeconds: number,
    phoneRequired?: boolean,
  ) => void;
  clear: () => void;
};

const START: EmailSignInFlow = {
  email: null,
  mode: 'login',
  codeLength: DEFAULT_EMAIL_CODE_LENGTH,
  expiresAt: 0,
  resendAt: 0,
  signupToken: null,
  signupExpiresAt: 0,
  phoneRequired: true,
  deliveryUncertain: false,
  alreadySent: false,
};

const sent = ({ expiresInMs, resendInMs, delivery }: Receipt) => ({
  expiresAt: Date.now() + expiresInMs,
  resendAt: Date.now() + resendInMs,
  deliveryUncertain: delivery === 'unknown',
});

const usableLength = (length = DEFAULT_EMAIL_CODE_LENGTH): number =>
  Number.isInteger(length) && length >= MIN_CODE_LENGTH && length <= MAX_CODE_LENGTH
    ? length
    : DEFAULT_EMAIL_CODE_LENGTH;

export const useEmailSignInFlow = create<EmailSignInFlow & EmailSignInFlowActions>()((set) => ({
  ...START,
  start: (email, mode, receipt, { codeLength, alreadySent = false } = {}) =>
    set({
      ...START,
      ...sent(receipt),
      email,
      mode,
      codeLength: usableLength(codeLength),
      alreadySent,
    }),
  update: (receipt) => set({ ...sent(receipt), alreadySent: false }),
  needsAccount: (signupToken, signupExpiresInSeconds, phoneRequired = true) =>
    set({
      signupToken,
      signupExpiresAt: Date.now() + signupExpiresInSeconds * 1000,
      phoneRequired,
    }),
  clear: () => set(START),
}));
