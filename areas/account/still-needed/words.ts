import { NEVER_SHARE_CODE } from '@/areas/sign-in/sign-in-copy';
import { HOUSE_STREET_MIN_CHARS } from '@/services/account/account-requirements.service';

export const STILL_NEEDED_WORDS = {
  title: 'A few details first',
  why: {
    send: 'So Service Providers know who they are quoting.',
    accept: 'We need these before you pay.',
    pay: 'We need these before you pay.',
    apply: 'Your name must match your ID.',
    payout: 'This keeps your earnings safe.',
  },
  firstName: 'First name',
  lastName: 'Last name',
  receiptHint: 'Goes on your booking and receipt.',
  idHint: 'Use the name on your ID.',
  mobile: 'Mobile number',
  mobileHint: 'We send a code to confirm it.',
  sendCode: 'Send code',
  code: 'Code',
  confirmCode: 'Confirm code',
  confirmed: 'Confirmed',
  codeTip: NEVER_SHARE_CODE,
  houseStreet: 'House and street',
  houseStreetPlaceholder: 'Purok 3, Sitio ...',
  password: 'Set a password first. It keeps your account safe.',
  setPassword: 'Set a password',
  notNow: 'Not now',
  nameMissing: 'Please type your name.',
  houseStreetShort: `Please type your house and street (at least ${HOUSE_STREET_MIN_CHARS} characters).`,
  mobileFirst: 'Please confirm your mobile number first.',
  saveFailed: "We couldn't save your details. Try again.",
} as const;

export const findsYou = (providerName?: string | null): string =>
  `So ${providerName || 'the Service Provider'} can find you.`;

export const onlyTheyAddress = (providerName?: string | null): string =>
  `Only ${providerName || 'the Service Provider you book'} sees your address, after you pay.`;
