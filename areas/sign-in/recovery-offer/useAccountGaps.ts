import { useQuery } from '@tanstack/react-query';

import { type AuthMethods, useAuthMethods } from '@/areas/sign-in/useAuthMethods';
import { getAddresses } from '@/services/places/saved-addresses.service';
import type { User } from '@/services/session/signed-in-user';
import {
  accountSignInMethodsKey,
  type AccountSignInMethods,
  getAccountSignInMethods,
  isConnected,
} from '@/services/sign-in/account-sign-in-methods.service';
import { getSignInDetails, type SignInDetails } from '@/services/sign-in/sign-in-details.service';
import { visibleName } from '@/utils/visible-name';

/** The parts of the offer that this account has had before. */
export type Offered = { recovery: boolean; profile: boolean };

/** Asked once, for as long as the offer is shown. */
const ONCE = { retry: false, gcTime: 0 } as const;

/** What an account still lacks and could get now, without what was offered before. */
export function useAccountGaps(user: User, offered: Offered) {
  const methods = useAuthMethods();
  const { data: details } = useQuery({
    ...ONCE,
    queryKey: ['receipt-sign-in-details', user.id],
    queryFn: getSignInDetails,
  });
  const isEligible = details !== undefined && !details.sharedTestAccount;
  const mayOfferProfile = isEligible && !offered.profile;
  const { data: needsAddress = false } = useQuery({
    ...ONCE,
    queryKey: ['receipt-needs-saved-address', user.id],
    queryFn: async () => (await getAddresses()).length === 0,
    enabled: mayOfferProfile,
  });
  const canChangeMethods = isEligible && !details.waitingChange && methods.status === 'ready';
  const { data: account } = useQuery({
    ...ONCE,
    queryKey: accountSignInMethodsKey(user.id),
    queryFn: getAccountSignInMethods,
    enabled:
      mayOfferProfile &&
      canChangeMethods &&
      (methods.social.google || methods.social.facebook || canResetPassword(methods, details)),
  });

  return {
    nameAction: mayOfferProfile ? missingNameAction(user) : null,
    needsAddress: mayOfferProfile && needsAddress,
    lacksMethod:
      mayOfferProfile &&
      canChangeMethods &&
      account !== undefined &&
      lacksMethod(methods, details, account),
    /** The contact that would let the person back in who loses the one they have. */
    recovery: canChangeMethods && !offered.recovery ? recoveryKind(methods, details) : null,
  };
}

/** A name that the service didn't send at all is unknown rather than missing. */
function missingNameAction({ firstName, lastName }: User): string | null {
  const isMissing = (name: string | null | undefined) => name !== undefined && !visibleName(name);
  if (isMissing(firstName)) return isMissing(lastName) ? 'Add your name' : 'Add your first name';
  return isMissing(lastName) ? 'Add your last name' : null;
}

const canResetPassword = ({ password }: AuthMethods, details: SignInDetails): boolean =>
  (details.emailConfirmed && password?.reset.email === true) ||
  (details.phone !== null && password?.reset.phone === true);

/** Whether there is a way of signing in that the account could still get. */
function lacksMethod(
  methods: AuthMethods,
  details: SignInDetails,
  account: AccountSignInMethods,
): boolean {
  const lacksSocial = (['google', 'facebook'] as const).some(
    (provider) =>
      methods.social[provider] && account.available[provider] && !isConnected(account, provider),
  );
  const lacksPassword =
    !account.hasPassword &&
    account.socialPasswordPrompt === 'offer_once' &&
    account.connections.length > 0 &&
    canResetPassword(methods, details);
  return lacksSocial || lacksPassword;
}

function recoveryKind(methods: AuthMethods, details: SignInDetails): 'email' | 'phone' | null {
  const { phone, emailConfirmed } = details;
  const reset = methods.password?.reset;
  if (phone && !emailConfirmed && (methods.email || reset?.email)) return 'email';
  return emailConfirmed && !phone && (methods.phone || reset?.phone) ? 'phone' : null;
}
