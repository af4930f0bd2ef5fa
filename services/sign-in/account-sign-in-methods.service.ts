import { z } from 'zod';

import { apiClient } from '@/services/http/api-client.service';
import { answerData } from '@/services/http/service-answer';
import type { IdentifierKind } from '@/services/sign-in/password-auth.service';
import type { SocialProvider } from '@/services/sign-in/social-sign-in.store';
import { givenList } from '@/utils/record-fields';

const Flag = z.boolean().catch(false);
const Connection = z.object({ provider: z.enum(['google', 'facebook']) });

const Answer = z.object({
  // A provider that this version doesn't know must not hide the others.
  connections: givenList(Connection),
  available: z.object({ google: Flag, facebook: Flag }),
  hasPassword: Flag,
  email: z.object({ address: z.string(), confirmed: Flag }).optional().catch(undefined),
  phone: z.object({ number: z.string(), confirmed: Flag }).optional().catch(undefined),
  /** "offer_once": someone who signs in with Google or Facebook only may be asked for a password, once. */
  socialPasswordPrompt: z.string().optional().catch(undefined),
});

/** The ways in which the signed-in person can sign in. */
export type AccountSignInMethods = z.infer<typeof Answer>;

export const ACCOUNT_SIGN_IN_METHODS_KEY = ['account-sign-in-methods'] as const;

export const accountSignInMethodsKey = (userId: string | undefined) =>
  [...ACCOUNT_SIGN_IN_METHODS_KEY, userId] as const;

export async function getAccountSignInMethods(): Promise<AccountSignInMethods> {
  const answer = Answer.safeParse(
    answerData(await apiClient.get('/api/v1/account/sign-in-methods')),
  );
  if (!answer.success) throw new Error('Sign-in methods unavailable');
  return answer.data;
}

export type OwnContact = { kind: IdentifierKind; value: string };

/** Where a code reaches this account, and no other: what is confirmed, else what it has at all. */
export function ownContacts({ email, phone }: AccountSignInMethods): OwnContact[] {
  const contacts = [
    email && { kind: 'email' as const, value: email.address, confirmed: email.confirmed },
    phone && { kind: 'phone' as const, value: phone.number, confirmed: phone.confirmed },
  ].filter((contact) => contact !== undefined);
  const confirmed = contacts.filter((contact) => contact.confirmed);
  return confirmed.length > 0 ? confirmed : contacts;
}

export const isConnected = (methods: AccountSignInMethods, provider: SocialProvider) =>
  methods.connections.some((connection) => connection.provider === provider);
