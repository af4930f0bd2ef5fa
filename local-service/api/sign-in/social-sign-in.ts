import { createHash, randomUUID } from 'node:crypto';
import { z } from 'zod';

import { emailAddress } from '../../contacts';
import { type Call, Refusal, type Routes } from '../../routes';
import { acceptCode, sendCode, signIn } from '../../sessions';
import type { Account, SocialFlow, World } from '../../world';
import { page, signInPage, tellOpener } from '../../foreign-pages';

const FLOW_LIFETIME_MS = 10 * 60_000;
const CONTINUATION_SECONDS = 10 * 60;
const RETURN_ADDRESS = 'dalvenora://auth/social-done';
const AUTHORIZE_PAGES = {
  google: 'https://accounts.google.com/o/oauth2/v2/auth',
  facebook: 'https://www.facebook.com/dialog/oauth',
};

const text = z.string().min(1);

/** The flow, once the caller has shown the verifier that belongs to the challenge it started with. */
function provenFlow(flow: SocialFlow | undefined, verifier: string): SocialFlow {
  if (!flow) throw new Refusal(404, 'social_flow_not_found', 'That took too long. Try again.');
  if (flow.expiresAt <= Date.now())
    throw new Refusal(410, 'social_flow_expired', 'That took too long. Try again.');
  if (createHash('sha256').update(verifier).digest('base64url') !== flow.challenge) {
    throw new Refusal(403, 'social_verifier_mismatch', 'This sign-in was started somewhere else.');
  }
  return flow;
}

function continuedFlow(
  call: Call,
  { continuationToken, verifier }: { continuationToken: string; verifier: string },
) {
  const flow = [...call.world.socialFlows.values()].find(
    (item) => item.continuationToken === continuationToken,
  );
  if (!flow)
    throw new Refusal(410, 'social_continuation_expired', 'That took too long. Try again.');
  return provenFlow(flow, verifier);
}

function goOn(
  flow: SocialFlow,
  status: 'needs_account' | 'needs_link' | 'confirm_required',
  owner: Account | null,
) {
  flow.continuationToken = randomUUID();
  flow.expiresAt = Date.now() + CONTINUATION_SECONDS * 1000;
  flow.ownerId = owner?.id ?? null;
  return {
    status,
    provider: flow.provider,
    continuationToken: flow.continuationToken,
    email: flow.provider === 'google' ? flow.identity : null,
    firstName: '',
    lastName: '',
    methods: owner
      ? {
          email: Boolean(owner.email),
          phone: owner.phone?.replace(/^(\+63\d{3})\d{3}/, '$1•••') ?? null,
        }
      : { email: false, phone: null },
    expiresInSeconds: CONTINUATION_SECONDS,
  };
}

function connect(world: World, flow: SocialFlow, account: Account): void {
  if (account.connections.includes(flow.provider)) {
    throw new Refusal(
      409,
      'social_provider_already_linked',
      'This account has such a connection already.',
    );
  }
  account.connections.push(flow.provider);
  world.identities.set(`${flow.provider} ${flow.identity}`, account.id);
}

export const socialSignInRoutes: Routes = {
  'POST /auth/social/start': (call) => {
    const { provider, intent, appChallenge } = call.read(
      z.object({
        provider: z.enum(['google', 'facebook']),
        intent: z.enum(['sign_in', 'link']),
        appChallenge: text,
      }),
    );
    const id = randomUUID();
    call.world.socialFlows.set(id, {
      id,
      provider,
      challenge: appChallenge,
      linkAccountId: intent === 'link' ? call.account().id : null,
      expiresAt: Date.now() + FLOW_LIFETIME_MS,
      identity: null,
      handoff: null,
      continuationToken: null,
      ownerId: null,
    });
    const page = new URL(AUTHORIZE_PAGES[provider]);
    page.searchParams.set('client_id', 'local-service');
    page.searchParams.set('response_type', 'code');
    page.searchParams.set('redirect_uri', `${call.origin}/api/v1/auth/social/callback`);
    page.searchParams.set('state', id);
    return { data: { flowId: id, authorizeUrl: page.toString(), expiresInMs: FLOW_LIFETIME_MS } };
  },

  // Google and Facebook don't know this service, so it shows a page in place of theirs: whoever opens it says who they
  // are by an e-mail address.
  'GET /auth/social/sign-in-page': ({ world, query }) => {
    const flow = world.socialFlows.get(query.state ?? '');
    if (!flow)
      throw new Refusal(404, 'social_flow_not_found', 'This sign-in was not started here.');
    return page(signInPage(flow));
  },

  // Where the provider's page sends the browser, with the person's e-mail address as the code.
  'GET /auth/social/callback': ({ world, query }) => {
    const flow = world.socialFlows.get(query.state ?? '');
    const back = new URLSearchParams();
    const identity = emailAddress(query.code ?? '');
    if (query.error) back.set('error', query.error);
    else if (!flow || !identity) back.set('error', 'social_flow_not_found');
    else {
      flow.identity = identity;
      flow.handoff = randomUUID();
      back.set('flow', flow.id);
      back.set('h', flow.handoff);
    }
    const address = `${RETURN_ADDRESS}?${back}`;
    return query.display === 'popup' ? page(tellOpener(address)) : { redirect: address };
  },

  'POST /auth/social/redeem': (call) => {
    const { world } = call;
    const body = call.read(z.object({ flowId: text, handoff: text, verifier: text }));
    const flow = provenFlow(world.socialFlows.get(body.flowId), body.verifier);
    if (flow.handoff !== body.handoff) {
      throw new Refusal(409, 'social_handoff_used', 'That took too long. Try again.');
    }
    flow.handoff = null;
    const ownerId = world.identities.get(`${flow.provider} ${flow.identity}`);
    if (flow.linkAccountId) {
      const account = call.account();
      if (account.id !== flow.linkAccountId) {
        throw new Refusal(409, 'social_session_changed', 'Your sign-in changed.');
      }
      if (ownerId)
        throw new Refusal(
          409,
          'social_identity_linked_elsewhere',
          'This account is connected elsewhere.',
        );
      if (account.email !== flow.identity) return { data: goOn(flow, 'confirm_required', account) };
      connect(world, flow, account);
      return { data: { status: 'linked', provider: flow.provider } };
    }
    const owner = ownerId ? world.accounts.get(ownerId) : undefined;
    if (owner)
      return { data: { status: 'signed_in', provider: flow.provider, ...signIn(world, owner) } };
    const match = world.accountWith(flow.identity ?? '');
    return { data: goOn(flow, match ? 'needs_link' : 'needs_account', match) };
  },

  'POST /auth/social/complete-signup': (call) => {
    const flow = continuedFlow(
      call,
      call.read(z.object({ continuationToken: text, verifier: text })),
    );
    const match = call.world.accountWith(flow.identity ?? '');
    if (match) return { data: goOn(flow, 'needs_link', match) };
    const account = call.world.addAccount({
      email: flow.provider === 'google' ? flow.identity : null,
    });
    connect(call.world, flow, account);
    call.world.socialFlows.delete(flow.id);
    return {
      data: { status: 'signed_in', linkedExisting: false, ...signIn(call.world, account, true) },
    };
  },

  'POST /auth/social/link/request-code': (call) => {
    const body = call.read(
      z.object({ continuationToken: text, verifier: text, method: z.enum(['email', 'phone']) }),
    );
    const flow = continuedFlow(call, body);
    const contact = call.world.accounts.get(flow.ownerId ?? '')?.[body.method];
    if (!contact)
      throw new Refusal(409, 'social_method_unavailable', 'Choose another way to get a code.');
    sendCode(call.world, 'link', flow.id);
    return { data: { resendInMs: call.world.settings.codeCooldownSeconds * 1000 } };
  },

  'POST /auth/social/link/complete': (call) => {
    const body = call.read(z.object({ continuationToken: text, verifier: text, code: z.string() }));
    const flow = continuedFlow(call, body);
    const owner = call.world.accounts.get(flow.ownerId ?? '');
    if (!owner)
      throw new Refusal(410, 'social_continuation_expired', 'That took too long. Try again.');
    acceptCode(call.world, { purpose: 'link', contact: flow.id, code: body.code, prefix: 'otp' });
    connect(call.world, flow, owner);
    call.world.socialFlows.delete(flow.id);
    if (flow.linkAccountId) return { data: { status: 'linked', provider: flow.provider } };
    return { data: { status: 'signed_in', ...signIn(call.world, owner) } };
  },
};
