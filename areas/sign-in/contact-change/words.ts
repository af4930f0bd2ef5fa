import { NEVER_SHARE_CODE } from '@/areas/sign-in/sign-in-copy';
import type { ContactChangeResult, ContactKind } from '@/services/sign-in/sign-in-details.service';
import { formatPHPhone } from '@/utils/ph-phone';

export const CONTACT_CHANGE_WORDS = {
  loadFailed: "We couldn't load your sign-in details. Try again.",
  sharedTest: "This is a shared test account. Its sign-in details can't be changed.",
  passwordTitle: 'Please type your password',
  passwordSubtitle: 'This keeps your account safe before we change how you sign in.',
  needPasswordTitle: 'Set a password first',
  needPasswordBody:
    "To change how you sign in, you'll type your password first. You don't have one yet. Setting one takes a minute.",
  codeTip: NEVER_SHARE_CODE,
  cancelled: 'Your change is cancelled. Nothing was changed.',
} as const;

export const CONTACT_NOUN: Readonly<Record<ContactKind, string>> = {
  phone: 'number',
  email: 'email',
};

/** What the accepted code has brought. */
export const outcomeTitle = (kind: ContactKind, { status }: ContactChangeResult): string =>
  ({
    scheduled: 'Your change is saved',
    confirmed: 'Your number is confirmed',
    changed: `Your ${CONTACT_NOUN[kind]} is changed`,
  })[status];

export const shownContact = (kind: ContactKind, contact: string) =>
  kind === 'phone' ? formatPHPhone(contact) : contact;
