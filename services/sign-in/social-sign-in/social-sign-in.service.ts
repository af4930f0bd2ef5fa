import { openAuthBrowser } from '@/platform/browser';
import { apiClient, ApiError } from '@/services/http/api-client.service';
import { answerData } from '@/services/http/service-answer';
import { useAuthStore } from '@/services/session/auth.store';
import { isSignedInAs } from '@/services/session/signed-in-account';
import { shownLegalVersionsHeaders } from '@/services/legal/shown-legal-versions-headers';
import { withCodeSettings } from '@/services/sign-in/phone-code-settings';
import { deviceFingerprint } from '@/services/sign-in/sign-in.service';
import {
  currentContinuation,
  currentPendingFlow,
  useSocialSignIn,
  type PendingSocialFlow,
  type SocialContinuation,
  type SocialProvider,
} from '@/services/sign-in/social-sign-in.store';
import {
  isProviderAuthorizeUrl,
  parseSocialReturn,
  SOCIAL_NATIVE_RETURN_URL,
} from '@/services/sign-in/social-sign-in/addresses';
import { isPositive, readContinuation } from '@/services/sign-in/social-sign-in/continuation';
import { makeVerifier } from '@/services/sign-in/social-sign-in/proof';
import { MINUTE_MS } from '@/utils/manila-clock';
import { fieldsOf, isFilled, isRecord } from '@/utils/records';

export { SOCIAL_PROVIDER_NAMES, socialErrorMessage } from '@/services/sign-in/social-sign-in-copy';
export {
  isProviderAuthorizeUrl,
  parseSocialReturn,
} from '@/services/sign-in/social-sign-in/addresses';

type SocialStartOptions = {
  wantsServiceProvider: boolean;
  returnTo: string | null;
  /** Connects the provider to this signed-in person in place of signing in. */
  linkUserId?: string;
};

type SocialStartOutcome =
  | { kind: 'returned'; flowId: string; handoff: string }
  | { kind: 'cancelled' }
  | { kind: 'failed'; code: string | null };

type SocialOutcome = { status: 'signed_in' | 'linked' | SocialContinuation['kind'] };

const FLOW_LIFETIME_MS = 10 * MINUTE_MS;
const MAX_FLOW_ID_LENGTH = 128;

const UNEXPECTED_ANSWER = 'social_unexpected_answer';

/** The code of a failure: the service's, or this app's own, which travel as an error's message. */
export function errorCodeOf(error: unknown): string | null {
  if (error instanceof ApiError) {
    const code: unknown = error.body?.error?.code;
    return typeof code === 'string' ? code : null;
  }
  return error instanceof Error && /^[a-z_]{3,64}$/.test(error.message) ? error.message : null;
}

export function isSocialCancel(code: string | null): boolean {
  return code === 'social_cancelled' || code === 'access_denied';
}

/** A connection belongs to the person who asked for it: nobody else who signs in meanwhile may receive it. */
function requireSameUser(linkUserId: string | undefined): void {
  if (linkUserId && !isSignedInAs(linkUserId)) throw new Error('social_session_changed');
}

async function send(
  linkUserId: string | undefined,
  path: string,
  body: Record<string, unknown>,
): Promise<Record<string, unknown>> {
  requireSameUser(linkUserId);
  // The person may have been on the provider's pages for long.
  const asPerson = { auth: 'session-no-replay', renewsOldToken: true } as const;
  const response = await apiClient
    .post(`/api/v1/auth/social/${path}`, body, linkUserId ? asPerson : { auth: 'anonymous' })
    .finally(() => requireSameUser(linkUserId));
  return fieldsOf(answerData(response));
}

type StartedFlow = { flow: PendingSocialFlow; page: string };

/** Has the service begin a flow; null when its answer can't be used. */
async function startFlow(
  provider: SocialProvider,
  { wantsServiceProvider, returnTo, linkUserId }: SocialStartOptions,
): Promise<StartedFlow | null> {
  const { verifier, challenge } = await makeVerifier();
  const { flowId, authorizeUrl, expiresInMs } = await send(linkUserId, 'start', {
    provider,
    platform: 'android',
    intent: linkUserId ? 'link' : 'sign_in',
    appChallenge: challenge,
  });
  if (!isFilled(flowId) || flowId.length > MAX_FLOW_ID_LENGTH) return null;
  if (!isProviderAuthorizeUrl(provider, authorizeUrl)) return null;
  const lifetime = isPositive(expiresInMs) ? expiresInMs : FLOW_LIFETIME_MS;
  return {
    page: authorizeUrl,
    flow: {
      flowId,
      verifier,
      provider,
      wantsServiceProvider,
      returnTo,
      expiresAt: Date.now() + Math.min(lifetime, FLOW_LIFETIME_MS),
      ...(linkUserId && { linkUserId }),
    },
  };
}

const failed = (code: string | null): SocialStartOutcome => ({ kind: 'failed', code });

/** Sends the person to the provider's pages and waits for them to come back. Never rejects. */
export async function openSocialSignIn(
  provider: SocialProvider,
  options: SocialStartOptions,
): Promise<SocialStartOutcome> {
  const { setPending, setReturned, clear } = useSocialSignIn.getState();

  let started: StartedFlow | null;
  try {
    started = await startFlow(provider, options);
  } catch (failure) {
    return failed(errorCodeOf(failure));
  }
  if (!started) return failed(null);
  try {
    setPending(started.flow);
  } catch {
    return failed('storage_blocked');
  }

  let reached: string | null;
  try {
    reached = await openAuthBrowser(started.page, SOCIAL_NATIVE_RETURN_URL);
  } catch {
    clear();
    return failed('no_browser');
  }
  if (!reached) {
    // The system may have handed the return to a screen of the app and closed the browser: that screen needs the flow.
    if (!useSocialSignIn.getState().claimedHandoff) clear();
    return { kind: 'cancelled' };
  }
  const { flowId, handoff, error } = parseSocialReturn({ url: reached });
  if (error !== null || !flowId || !handoff) {
    clear();
    return isSocialCancel(error) ? { kind: 'cancelled' } : failed(error);
  }
  setReturned({ flowId, handoff });
  return { kind: 'returned', flowId, handoff };
}

const redeems = new Map<string, Promise<SocialOutcome>>();

/** Whether this handoff went to the service already. */
export const isRedeemed = (handoff: string) => redeems.has(handoff);

/** Trades the handoff for its result. The service takes it once, so everyone who asks gets the same answer. */
export function redeemSocialOnce(flowId: string, handoff: string): Promise<SocialOutcome> {
  const known = redeems.get(handoff);
  if (known) return known;
  const redeem = redeemSocial(flowId, handoff);
  redeems.set(handoff, redeem);
  return redeem;
}

async function redeemSocial(flowId: string, handoff: string): Promise<SocialOutcome> {
  const flow = currentPendingFlow();
  if (flow?.flowId !== flowId) throw new Error('social_flow_not_found');
  const answer = await send(flow.linkUserId, 'redeem', {
    flowId,
    handoff,
    verifier: flow.verifier,
    deviceFingerprint: await deviceFingerprint(),
  });
  const { status, provider } = answer;
  if (flow.linkUserId) {
    if (provider === flow.provider && status === 'linked') return { status };
    if (provider === flow.provider && status === 'confirm_required')
      return rememberContinuation(answer, flow);
    throw new Error(UNEXPECTED_ANSWER);
  }
  if (status !== 'signed_in') return rememberContinuation(answer, flow);
  useAuthStore.getState().acceptSignedInSession(answer);
  return { status };
}

function rememberContinuation(
  answer: Record<string, unknown>,
  { provider }: PendingSocialFlow,
): { status: SocialContinuation['kind'] } {
  const continuation = readContinuation(answer, provider);
  if (!continuation) throw new Error(UNEXPECTED_ANSWER);
  const { setContinuation, extendPending } = useSocialSignIn.getState();
  setContinuation(continuation);
  extendPending(continuation.expiresAt);
  return { status: continuation.kind };
}

function continued(kind: SocialContinuation['kind']) {
  const continuation = currentContinuation();
  const flow = currentPendingFlow();
  if (continuation?.kind !== kind || !flow) throw new Error('social_continuation_expired');
  const { continuationToken } = continuation;
  return { flow, ticket: { continuationToken, verifier: flow.verifier } };
}

/** Makes the account that the identity has none of yet, and signs in to it. */
export async function completeSocialSignup(
  fields: Record<string, unknown>,
): Promise<{ linkedExisting: boolean; needsLink?: true }> {
  const { flow, ticket } = continued('needs_account');
  const body = { ...fields, ...ticket, deviceFingerprint: await deviceFingerprint() };
  const answer = answerData(
    await apiClient.post('/api/v1/auth/social/complete-signup', body, {
      auth: 'anonymous',
      headers: shownLegalVersionsHeaders(),
    }),
  );
  if (isRecord(answer) && answer.status === 'needs_link') {
    rememberContinuation(answer, flow);
    return { linkedExisting: false, needsLink: true };
  }
  useAuthStore.getState().acceptSignedInSession(answer);
  return { linkedExisting: isRecord(answer) && answer.linkedExisting === true };
}

/** Has a code sent to the owner of the account that the identity belongs with. */
export async function requestSocialLinkCode(
  method: 'email' | 'phone',
  defaultResendMs: number,
): Promise<{ resendInMs: number }> {
  const { flow, ticket } = continued('needs_link');
  const { resendInMs } = await withCodeSettings(
    send(flow.linkUserId, 'link/request-code', { ...ticket, method }),
  );
  const isUsable = typeof resendInMs === 'number' && resendInMs >= 0;
  return { resendInMs: isUsable ? resendInMs : defaultResendMs };
}

/** Connects the identity with the code. Without a session it also signs in. */
export async function completeSocialLink(code: string): Promise<void> {
  const { flow, ticket } = continued('needs_link');
  const answer = await send(flow.linkUserId, 'link/complete', {
    ...ticket,
    code,
    deviceFingerprint: await deviceFingerprint(),
  });
  if (!flow.linkUserId) useAuthStore.getState().acceptSignedInSession(answer);
  else if (answer.status !== 'linked' || answer.provider !== flow.provider)
    throw new Error(UNEXPECTED_ANSWER);
}
