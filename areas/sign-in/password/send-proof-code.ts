import type { AuthMethods } from '@/areas/sign-in/useAuthMethods';
import {
  requestPasswordProof,
  type IdentifierKind,
  type ProofIntent,
} from '@/services/sign-in/password-auth.service';
import { phoneCodeSettings } from '@/services/sign-in/phone-code-settings';
import { useSignInIntent } from '@/services/sign-in/sign-in-intent.store';

type Contact = { intent: ProofIntent; identifier: string; kind: IdentifierKind };

/** Has a code sent to the contact and tells what the flow keeps of it. */
export async function sendProofCode({ intent, identifier, kind }: Contact, methods: AuthMethods) {
  const { inviteCode } = useSignInIntent.getState();
  const sent = await requestPasswordProof(identifier, intent, inviteCode);
  const resendInMs =
    kind === 'phone' ? phoneCodeSettings().cooldownSeconds * 1000 : methods.resendCooldownMs;
  return { ...sent, resendInMs };
}
