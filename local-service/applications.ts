import { randomUUID } from 'node:crypto';

import type { ApplicationDraft } from '@/services/onboarding/application-draft.service';
import type { ApplicationFields } from '@/services/onboarding/application-fields';
import type { ApplicationStatus } from '@/services/onboarding/provider-joining.service';
import type { ProviderAccountState } from '@/services/provider/provider-self.types';

import { idOf } from './ids';
import { DAY_MS } from './manila';
import { offerOf } from './offered-services';
import type { ProviderRecord } from './providers';
import { notFound, Refusal } from './routes';
import type { Account, World } from './world';

const DRAFT_LIFETIME_MS = 30 * DAY_MS;

/** What a customer has sent to become a Service Provider, and what became of it. */
export interface ApplicationRecord {
  id: string;
  status: ApplicationStatus & { canReapply: boolean };
  fields: ApplicationFields;
}

/** How somebody stands whom the application hasn't made a Service Provider yet. */
export function applicantState(world: World, accountId: string): ProviderAccountState | null {
  const { status, rejectionReason } = world.applications.get(accountId)?.status ?? {};
  if (status === 'pending') return { state: 'in_review', reason: null };
  return status === 'rejected' ? { state: 'not_approved', reason: rejectionReason } : null;
}

/** Nothing of an application can be changed while somebody reads it, or once the last word on it was said. */
function refuseSent(world: World, accountId: string): void {
  if (world.applications.get(accountId)?.status.canReapply === false)
    throw new Refusal(
      409,
      'provider_application_already_submitted',
      'Your application was already sent.',
    );
}

/** The saved draft, unless it has expired. */
export function draftOf(world: World, accountId: string): ApplicationDraft | null {
  refuseSent(world, accountId);
  const draft = world.applicationDrafts.get(accountId);
  return draft && Date.parse(draft.expiresAt) > Date.now() ? draft : null;
}

function expectRevision(world: World, accountId: string, revision: string | null) {
  const draft = draftOf(world, accountId);
  if ((draft?.revision ?? null) !== revision)
    throw new Refusal(
      409,
      'provider_application_draft_conflict',
      'This draft changed somewhere else.',
    );
  return draft;
}

export function saveDraft(
  world: World,
  accountId: string,
  expectedRevision: string | null,
  fields: ApplicationFields,
): ApplicationDraft {
  const before = expectRevision(world, accountId, expectedRevision);
  const savedAt = new Date().toISOString();
  const draft: ApplicationDraft = {
    revision: randomUUID(),
    fields,
    createdAt: before?.createdAt ?? savedAt,
    savedAt,
    expiresAt: new Date(Date.now() + DRAFT_LIFETIME_MS).toISOString(),
  };
  world.applicationDrafts.set(accountId, draft);
  return draft;
}

export function discardDraft(world: World, accountId: string, expectedRevision: string): void {
  expectRevision(world, accountId, expectedRevision);
  world.applicationDrafts.delete(accountId);
}

/** The draft stays: a reviewer may send the application back. */
export function sendApplication(world: World, account: Account, revision: string): string {
  const draft = expectRevision(world, account.id, revision);
  if (!draft) throw notFound('Draft');
  if (!world.areas.some(({ id }) => id === draft.fields.serviceAreaId))
    throw new Refusal(422, 'provider_area_not_open', 'Applications are not open in your area yet.');
  const id = randomUUID();
  world.applications.set(account.id, {
    id,
    status: { status: 'pending', rejectionReason: null, canReapply: false },
    fields: draft.fields,
  });
  world.notify(
    account.id,
    'provider_application_received',
    'Application received',
    'We look at your application in one to two days.',
  );
  return id;
}

type Decision = {
  decision: 'approve' | 'return' | 'reject';
  reason?: string;
  canReapply?: boolean;
};

/** What a reviewer does. */
export function decideApplication(
  world: World,
  accountId: string,
  { decision, reason = '', canReapply = true }: Decision,
): void {
  const account = world.accounts.get(accountId);
  const application = world.applications.get(accountId);
  if (!account || !application) throw notFound('Application');
  if (decision === 'return') {
    application.status = {
      status: 'pending',
      rejectionReason: null,
      canReapply,
      changesRequested: { reason, at: new Date().toISOString() },
    };
    world.notify(accountId, 'provider_application_returned', 'Please change something', reason);
  } else if (decision === 'reject') {
    application.status = { status: 'rejected', rejectionReason: reason || null, canReapply };
    world.notify(accountId, 'provider_rejected', 'Application not approved', reason);
  } else {
    application.status = { status: 'approved', rejectionReason: null, canReapply: false };
    world.providers.push(newProvider(world, account, application));
    world.notify(
      accountId,
      'provider_approved',
      "You're approved",
      'Sign in again to open your Service Provider account.',
    );
  }
}

/** An approved customer is a Service Provider from the next sign-in, or renewal of their session, on. */
export function takeUpApproval(world: World, account: Account): void {
  const isApproved = world.applications.get(account.id)?.status.status === 'approved';
  if (account.role !== 'customer' || !isApproved) return;
  account.role = 'provider';
  account.profiles = ['provider'];
  account.activeProfile = 'provider';
}

function newProvider(world: World, account: Account, application: ApplicationRecord) {
  const { fields } = application;
  const provider: ProviderRecord = {
    id: idOf('provider', account.id),
    userId: account.id,
    personName: [account.firstName, account.lastName].filter(Boolean).join(' '),
    businessName: fields.businessName,
    bio: fields.vettingAnswers.mainSkills,
    city: fields.city,
    province: fields.province,
    latitude: fields.latitude ?? 0,
    longitude: fields.longitude ?? 0,
    yearsExperience: fields.yearsExperience ?? null,
    jobsCompleted: 0,
    usualReply: '1_hour',
    offers: world.catalogue.categories
      .filter(({ id }) => fields.categoryIds.includes(id))
      .map((category) => offerOf(category)),
    reviews: [],
    schedule: [0, 1, 2, 3, 4, 5, 6].map((dayOfWeek) => ({
      dayOfWeek,
      startTime: '08:00',
      endTime: '18:00',
      isAvailable: dayOfWeek !== 0,
    })),
    overrides: [],
    serviceRadiusKm: fields.serviceRadiusKm,
    portfolio: fields.workPhotoUrls.map((imageUrl) => ({
      id: randomUUID(),
      mediaType: 'photo',
      imageUrl,
    })),
    certifications: [],
    quoteTemplates: [],
    clientNotes: [],
    reminders: [],
    isMadeUp: false,
    isAvailable: true,
    status: 'active',
    accountState: { state: 'active', reason: null },
    nbiExpiresOn: fields.nbiExpiryDate,
    policeExpiresOn: fields.policeClearanceExpiryDate,
  };
  return provider;
}
