/*
 * Runs sign-in through an outside provider, or links that provider to an account already signed
 * in. openSocialSignIn starts a flow with the service, stores it and opens the browser; the
 * handoff that comes back goes to redeemSocialOnce, which ends in a session, a link or a
 * continuation. A continuation is finished by completeSocialSignup, or by requestSocialLinkCode
 * and then completeSocialLink. The steps share the social sign-in store: the pending flow there
 * holds the verifier that each step after the start must send, so none of them works without it.
 */
import { openAuthBrowser } from '@/platform/browser';
import { apiClient, ApiError } from '@/services/api-client.service';
import { answerData } from '@/services/service-answer';
import { deviceFingerprint } from '@/services/sign-in.service';
import {
  isProviderAuthorizeUrl,
  parseSocialReturn,
  SOCIAL_NATIVE_RETURN_URL,
} from '@/services/social-sign-in/addresses';
import { makeVerifier } from '@/services/social-sign-in/proof';
import { useAuthStore } from '@/stores/auth.store';
import {
  currentContinuation,
  currentPendingFlow,
  useSocialSignIn,
  type PendingSocialFlow,
  type SocialContinuation,
  type SocialProvider,
} from '@/stores/social-sign-in.store';
import { isRecord, fieldsOf } from '@/utils/records';
import { shownLegalVersionsHeaders } from '@/utils/shown-legal-versions-headers';

export { SOCIAL_PROVIDER_NAMES, socialErrorMessage } from '@/constants/social-sign-in-copy';
export {
  isProviderAuthorizeUrl,
  parseSocialReturn,
  SOCIAL_AUTHORIZE_HOSTS,
  SOCIAL_NATIVE_RETURN_URL,
} from '@/services/social-sign-in/addresses';
export { base64Url, challengeFor, makeVerifier } from '@/services/social-sign-in/proof';

type SocialStartOptions = {
  /**
   * This and returnTo are not sent to the service; they are only kept with the pending flow.
   */
  wantsServiceProvider: boolean;
  returnTo: string | null;
  /** Connects the provider to this signed-in person in place of signing in. */
  linkUserId?: string;
};

export type SocialStartOutcome =
  | { kind: 'returned'; flowId: string; handoff: string }
  | { kind: 'cancelled' }
  | { kind: 'failed'; code: string | null };

type SocialOutcome = { status: 'signed_in' | 'linked' | SocialContinuation['kind'] };

/**
 * Both the fallback when the service gives no usable lifetime and the upper limit when it does.
 */
const FLOW_LIFETIME_MS = 600_000;
const CONTINUATION_SECONDS = 600;
const MAX_FLOW_ID_LENGTH = 128;
const MAX_EMAIL_LENGTH = 254;
const MAX_NAME_LENGTH = 100;

const UNEXPECTED_ANSWER = 'social_unexpected_answer';

const filled = (value: unknown): value is string => typeof value === 'string' && value !== '';
const isPositive = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0;

/** The code of a failure: the service's, or this app's own, which travel as an error's message. */
export function errorCodeOf(error: unknown): string | null {
  if (error instanceof ApiError) {
    const code: unknown = error.body?.error?.code;
    return typeof code === 'string' ? code : null;
  }
  // Only short lower-case words with underscores count as codes: "storage_blocked" passes, while
  // "Network request failed" gives null because of its capital and spaces.
  return error instanceof Error && /^[a-z_]{3,64}$/.test(error.message) ? error.message : null;
}

export function isSocialCancel(code: string | null): boolean {
  return code === 'social_cancelled' || code === 'access_denied';
}

/** A connection belongs to the person who asked for it: nobody else who signs in meanwhile may receive it. */
function requireSameUser(linkUserId: string | undefined): void {
  const { isAuthenticated, user } = useAuthStore.getState();
  if (linkUserId && !(isAuthenticated && user?.id === linkUserId))
    throw new Error('social_session_changed');
}

async function send(
  linkUserId: string | undefined,
  path: string,
  body: Record<string, unknown>,
): Promise<Record<string, unknown>> {
  // Checked before sending and again once the request settles, since the account can change while
  // it is under way. A throw inside finally replaces the answer or the original error, so a result
  // for the wrong person doesn't get through.
  requireSameUser(linkUserId);
  const auth = linkUserId ? 'session-no-replay' : 'anonymous';
  const response = await apiClient
    .post(`/api/v1/auth/social/${path}`, body, { auth })
    .finally(() => requireSameUser(linkUserId));
  const answer = answerData(response);
  return fieldsOf(answer);
}

/** Sends the person to the provider's pages and waits for them to come back. Never rejects. */
export async function openSocialSignIn(
  provider: SocialProvider,
  { wantsServiceProvider, returnTo, linkUserId }: SocialStartOptions,
): Promise<SocialStartOutcome> {
  const { setPending, setReturned, clear } = useSocialSignIn.getState();
  const failed = (code: string | null): SocialStartOutcome => ({ kind: 'failed', code });

  let page: string;
  let flow: PendingSocialFlow;
  // Failures of the verifier and of the request both end up in the catch below, which turns them
  // into an outcome in place of a rejection.
  try {
    const { verifier, challenge } = await makeVerifier();
    const { flowId, authorizeUrl, expiresInMs } = await send(linkUserId, 'start', {
      provider,
      platform: 'android',
      intent: linkUserId ? 'link' : 'sign_in',
      appChallenge: challenge,
    });
    if (!filled(flowId) || flowId.length > MAX_FLOW_ID_LENGTH) return failed(null);
    if (!isProviderAuthorizeUrl(provider, authorizeUrl)) return failed(null);
    // With 120000 from the service the flow lasts two minutes; with 900000 it is cut to 600000;
    // with zero, a negative number or no number it gets 600000.
    const lifetime = isPositive(expiresInMs) ? expiresInMs : FLOW_LIFETIME_MS;
    page = authorizeUrl;
    flow = {
      flowId,
      verifier,
      provider,
      wantsServiceProvider,
      returnTo,
      expiresAt: Date.now() + Math.min(lifetime, FLOW_LIFETIME_MS),
      ...(linkUserId && { linkUserId }),
    };
  } catch (failure) {
    return failed(errorCodeOf(failure));
  }
  // The flow is stored before the browser opens, because redeemSocial later reads the verifier
  // from the store and not from this call.
  try {
    setPending(flow);
  } catch {
    return failed('storage_blocked');
  }

  let reached: string | null;
  try {
    reached = await openAuthBrowser(page, SOCIAL_NATIVE_RETURN_URL);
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
  // A return without an error but lacking the flow or the handoff fails with a null code;
  // "access_denied" counts as a cancellation.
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
  // The promise is stored before it settles, so a second caller joins the request under way. A
  // rejected one stays as well, and asking again with that handoff gives the same failure.
  redeems.set(handoff, redeem);
  return redeem;
}

async function redeemSocial(flowId: string, handoff: string): Promise<SocialOutcome> {
  const flow = currentPendingFlow();
  // The handoff must belong to the flow that is pending now; with no pending flow the left side is
  // undefined and this throws too.
  if (flow?.flowId !== flowId) throw new Error('social_flow_not_found');
  const answer = await send(flow.linkUserId, 'redeem', {
    flowId,
    handoff,
    verifier: flow.verifier,
    deviceFingerprint: await deviceFingerprint(),
  });
  const { status, provider } = answer;
  // A linking flow accepts just two statuses, both for the provider it began with, and leaves the
  // session as it is.
  if (flow.linkUserId) {
    if (provider === flow.provider && status === 'linked') return { status };
    if (provider === flow.provider && status === 'confirm_required')
      return rememberContinuation(answer, flow);
    throw new Error(UNEXPECTED_ANSWER);
  }
  // Other statuses are sorted out by rememberContinuation, which throws on those it doesn't know.
  if (status !== 'signed_in') return rememberContinuation(answer, flow);
  useAuthStore.getState().acceptSignedInSession(answer);
  return { status };
}

const nameFrom = (value: unknown) =>
  typeof value === 'string' ? value.trim().slice(0, MAX_NAME_LENGTH) : '';

function addressFrom(value: unknown): string | null {
  const isAddress =
    typeof value === 'string' &&
    value.length <= MAX_EMAIL_LENGTH &&
    /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test(value);
  return isAddress ? value : null;
}

/** "+63" and a number of which only some digits are shown. */
const maskedPhoneFrom = (value: unknown) =>
  typeof value === 'string' && /^\+63[\d\s•*]{6,16}$/.test(value) ? value : null;

function rememberContinuation(
  answer: Record<string, unknown>,
  { provider }: PendingSocialFlow,
): { status: SocialContinuation['kind'] } {
  const { status, continuationToken, expiresInSeconds } = answer;
  const isKnown =
    status === 'needs_account' || status === 'needs_link' || status === 'confirm_required';
  if (!isKnown || !filled(continuationToken)) throw new Error(UNEXPECTED_ANSWER);
  // "confirm_required" is kept as "needs_link", so both go on through the same code steps.
  const kind = status === 'needs_account' ? status : 'needs_link';
  const methods = fieldsOf(answer.methods);
  // This lifetime is in seconds, unlike that of the start: 300 ends 300000 ms from now.
  const seconds = isPositive(expiresInSeconds) ? expiresInSeconds : CONTINUATION_SECONDS;
  const expiresAt = Date.now() + seconds * 1000;
  const { setContinuation, extendPending } = useSocialSignIn.getState();
  setContinuation({
    kind,
    provider,
    continuationToken,
    // What Facebook calls a person's address may be anybody's.
    email: provider === 'google' ? addressFrom(answer.email) : null,
    firstName: nameFrom(answer.firstName),
    lastName: nameFrom(answer.lastName),
    methods: { email: methods.email === true, phone: maskedPhoneFrom(methods.phone) },
    expiresAt,
  });
  // The flow must last as long as its continuation, since continued refuses one without the other.
  extendPending(expiresAt);
  return { status: kind };
}

function continued(kind: SocialContinuation['kind']) {
  const continuation = currentContinuation();
  const flow = currentPendingFlow();
  // Keeps a step from running with the token of another kind, such as a signup while a link is
  // awaited.
  if (continuation?.kind !== kind || !flow) throw new Error('social_continuation_expired');
  const { continuationToken } = continuation;
  return { flow, ticket: { continuationToken, verifier: flow.verifier } };
}

/** Makes the account that the identity has none of yet, and signs in to it. */
export async function completeSocialSignup(
  fields: Record<string, unknown>,
): Promise<{ linkedExisting: boolean; needsLink?: true }> {
  const { flow, ticket } = continued('needs_account');
  // The ticket is spread after the fields, so no field of the same name can replace the token or
  // the verifier.
  const body = { ...fields, ...ticket, deviceFingerprint: await deviceFingerprint() };
  const answer = answerData(
    await apiClient.post('/api/v1/auth/social/complete-signup', body, {
      auth: 'anonymous',
      headers: shownLegalVersionsHeaders(),
    }),
  );
  // The new continuation is of the linking kind, so the next step is requestSocialLinkCode.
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
  const { resendInMs } = await send(flow.linkUserId, 'link/request-code', { ...ticket, method });
  // Zero is usable and means no wait; a negative number, NaN or a missing value gives the default.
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
  // Without a linking user the answer is taken as a session; with one it must confirm the link for
  // the same provider.
  if (!flow.linkUserId) useAuthStore.getState().acceptSignedInSession(answer);
  else if (answer.status !== 'linked' || answer.provider !== flow.provider)
    throw new Error(UNEXPECTED_ANSWER);
}
