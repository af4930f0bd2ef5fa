/**
 * What somebody who isn't a Service Provider yet asks about becoming one. These answers are checked in full; what is empty may
 * be left out.
 */
import { z } from 'zod';

import { apiClient } from '@/services/http/api-client.service';
import { answerRecord } from '@/services/http/service-answer';
import { pathSegment } from '@/utils/path-segment';
import { flag, lazy, record, texts, type RecordOf } from '@/utils/record-fields';

const applicationStatusSchema = lazy(() =>
  z.object({
    status: z.enum(['pending', 'approved', 'rejected', 'suspended', 'deactivated']),
    rejectionReason: z.string().max(1000).nullable().default(null),
    reapplyFrom: z.string().max(40).nullable().optional(),
    canReapply: z.boolean().optional(),
    changesRequested: z
      .object({ reason: z.string().max(1000), at: z.string().max(40) })
      .nullable()
      .optional(),
  }),
);

const joinFactsSchema = lazy(() => {
  const documentNames = z.array(z.string()).default([]);
  return z.object({
    freeToJoin: z.boolean(),
    monthlyFee: z.number(),
    commissionBasis: z.enum(['tier_rates', 'fee_ladder']).optional(),
    commissionPercent: z
      .object({ new: z.number(), verified: z.number(), pro: z.number(), elite: z.number() })
      .optional(),
    feeLadder: z
      .array(
        z.object({
          key: z.string(),
          label: z.string(),
          commissionPercent: z.number(),
          keepPercent: z.number(),
          minCompletedJobs: z.number(),
          maxCompletedJobs: z.number().nullable().default(null),
          minRating: z.number().optional(),
          maxUpheldComplaints30Days: z.number().optional(),
        }),
      )
      .optional(),
    example: z.object({
      jobCentavos: z.int(),
      commissionCentavos: z.int(),
      youKeepCentavos: z.int(),
      level: z.literal('new'),
    }),
    autoConfirmHours: z.number(),
    payoutMethods: z.array(z.enum(['gcash', 'maya', 'bank'])).default([]),
    paymentsOpen: z.boolean(),
    documents: z.object({ required: documentNames, optional: documentNames }),
  });
});

const inviteCheckSchema = lazy(() =>
  z.object({
    valid: z.boolean(),
    code: z
      .string()
      .regex(/^[A-HJ-NP-Z2-9]{6}$/)
      .optional(),
    firstName: z.string().max(40).nullable().optional(),
  }),
);

const applicationOptionsSchema = lazy(() =>
  record({
    /** False: nobody can apply by themselves at the moment. */
    selfSignupEnabled: flag(),
    /** The kinds of government ID, in the words that people choose from. */
    acceptedIdTypes: texts(),
  }),
);

export type ApplicationStatus = RecordOf<typeof applicationStatusSchema>;
export type ProviderJoinFacts = RecordOf<typeof joinFactsSchema>;
type ProviderInviteCheck = RecordOf<typeof inviteCheckSchema>;

/** What the reviewers want changed before they decide. */
export const changesAsked = ({ status, changesRequested }: ApplicationStatus) =>
  status === 'pending' ? (changesRequested ?? null) : null;

const answerOf = <T extends z.ZodType>(data: T) => z.object({ success: z.literal(true), data });

/** Null when the customer never applied. */
export async function getApplicationStatus(): Promise<ApplicationStatus | null> {
  const response = await apiClient.get('/api/v1/providers/application-status');
  const answer = answerOf(applicationStatusSchema().nullable().default(null)).safeParse(
    response.data,
  );
  if (!answer.success)
    throw new Error('The application status could not be verified. Please retry.');
  return answer.data.data;
}

/** What the service takes from applicants at the moment. */
export const getApplicationOptions = async () =>
  answerRecord(
    await apiClient.get('/api/v1/providers/application-options'),
    applicationOptionsSchema,
  );

export async function getProviderJoinFacts(): Promise<ProviderJoinFacts> {
  const response = await apiClient.get('/api/v1/provider-invites/join-facts', {
    auth: 'anonymous',
  });
  const answer = answerOf(joinFactsSchema()).safeParse(response.data);
  if (!answer.success) throw new Error('The joining details could not be read.');
  return answer.data.data;
}

/** An answer that can't be read is an invite that isn't valid. */
export async function openProviderInvite(code: string): Promise<ProviderInviteCheck> {
  const response = await apiClient.get(`/api/v1/provider-invites/open/${pathSegment(code)}`, {
    auth: 'anonymous',
  });
  const answer = answerOf(inviteCheckSchema()).safeParse(response.data);
  return answer.success ? answer.data.data : { valid: false };
}
