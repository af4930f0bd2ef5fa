import { z } from 'zod';

import type { ApplicationFields } from '@/services/onboarding/application-fields';

import { discardDraft, draftOf, saveDraft, sendApplication } from '../../applications';
import { needProfile } from '../../requirements';
import { Refusal, type Routes } from '../../routes';
import { CLOSED_CATEGORIES, COMING_SOON_CATEGORIES } from '../../seed/places';

const AGREEMENT_VERSION = 'spa-2026-11-11';

/** The app checks the answers themselves; what it saved comes back as it was. */
const fields = z.looseObject({
  businessName: z.string().max(200),
  categoryIds: z.array(z.string()).max(50),
  vettingAnswers: z.looseObject({}),
}) as unknown as z.ZodType<ApplicationFields>;

const sent = z.looseObject({
  draftRevision: z.string(),
  icAgreementAccepted: z.literal(true),
  adultConfirmed: z.literal(true),
  agreementVersion: z.string(),
});

/** Filling in and sending the application to become a Service Provider. */
export const applicationRoutes: Routes = {
  'GET /providers/application-draft': (call) => ({
    data: draftOf(call.world, call.account().id),
  }),

  'PUT /providers/application-draft': (call) => {
    const account = call.account();
    const asked = call.read(z.object({ expectedRevision: z.string().nullable(), fields }));
    return { data: saveDraft(call.world, account.id, asked.expectedRevision, asked.fields) };
  },

  'DELETE /providers/application-draft': (call) => {
    const account = call.account();
    const { expectedRevision } = call.read(z.object({ expectedRevision: z.string() }));
    discardDraft(call.world, account.id, expectedRevision);
    return { status: 204 };
  },

  'POST /providers/apply': (call) => {
    const account = call.account();
    needProfile(account, 'apply');
    const { draftRevision, agreementVersion } = call.read(sent);
    if (agreementVersion !== AGREEMENT_VERSION)
      throw new Refusal(409, 'agreement_changed', 'The agreement has changed. Read it again.');
    return { status: 201, data: { id: sendApplication(call.world, account, draftRevision) } };
  },

  'GET /providers/application-status': (call) => ({
    data: call.world.applications.get(call.account().id)?.status ?? null,
  }),

  'GET /providers/application-options': () => ({
    data: {
      selfSignupEnabled: true,
      acceptedIdTypes: [
        'PhilSys National ID',
        "Driver's license",
        'Passport',
        'UMID',
        'Postal ID',
        'PRC ID',
        "Voter's ID",
      ],
    },
  }),

  'GET /providers/application/area-services': ({ world, query }) => {
    const asked = query.categoryIds?.split(',') ?? [];
    const statusOf = (slug: string) => {
      if (CLOSED_CATEGORIES.includes(slug)) return 'closed_here';
      return COMING_SOON_CATEGORIES.includes(slug) ? 'not_open_here_yet' : 'open_here';
    };
    return {
      data: world.catalogue.categories
        .filter(({ id }) => asked.includes(id))
        .map(({ id, name, slug }) => ({ categoryId: id, name, status: statusOf(slug) })),
    };
  },

  'POST /providers/me/recruiter-attribution': (call) => {
    call.account();
    return { data: null };
  },
};
