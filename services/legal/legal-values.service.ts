import { z } from 'zod';

import { buildSettings } from '@/constants/build-settings';
import { apiClient } from '@/services/http/api-client.service';
import { lazy, type RecordOf } from '@/utils/record-fields';
import { fieldsOf } from '@/utils/records';

// Each field has its usual value beside it. It holds until the service names another one that can be used.

const figure = (usual: number) => z.number().catch(usual);
/** An empty text is none. */
const words = (usual: string) => z.string().min(1).catch(usual);
const group = <Shape extends z.ZodRawShape>(shape: Shape) =>
  z.preprocess(fieldsOf, z.object(shape));

/** The weights by level. The service's levels replace the usual ones as a whole. */
const weights = (usual: Record<string, number>) =>
  z
    .record(z.string(), z.unknown())
    .transform((levels) => Object.fromEntries(Object.entries(levels).filter(isWeight)))
    .catch(usual);
const isWeight = (entry: [string, unknown]): entry is [string, number] => Number.isFinite(entry[1]);

const legalValuesRecord = lazy(() =>
  group({
    /** How long a customer can report a problem after the job was marked done. */
    reportWindowHours: figure(24),
    /** How long the Service Provider can answer such a report. */
    providerAnswerHours: figure(48),
    minimumWithdrawalCentavos: figure(10_000),
    /** The average of stars below which a Service Provider gets no new requests. */
    ratingFloor: figure(2.5),
    ratingMinReviews: figure(5),
    /** What a level adds to a Service Provider's place in the order of requests. */
    tierBonus: weights({ founding: 0.5, new: 0, verified: 0.25, pro: 0.5, elite: 1 }),
    /** The percentage of the service price that comes back, by when a paid booking is cancelled. */
    refunds: group({
      over24h: figure(100),
      twoTo24h: figure(100),
      oneTo2h: figure(90),
      thirtyMinTo1h: figure(80),
      under30min: figure(70),
      providerArrived: figure(50),
      customerNoShow: figure(0),
    }),
    /** How long data is kept. */
    retention: group({
      /** The time to take back the closing of an account. */
      coolingOffDays: figure(30),
      smsCodeRecordDays: figure(30),
      emailSignInRecordDays: figure(90),
      comingSoonSearchDays: figure(90),
      voiceFeedbackDays: figure(365),
      dataExportDays: figure(7),
      backupDays: figure(14),
    }),
    /** An empty text isn't stated. */
    company: group({
      legalName: words('Dalvenora Philippines Marketplace'),
      registeredAddress: words(''),
      registrationNumber: words(''),
      tin: words(''),
    }),
    supportEmail: words(buildSettings.supportEmail),
  }),
);
/** What the legal documents state in figures and names. */
export type LegalValues = Readonly<RecordOf<typeof legalValuesRecord>>;

/** Reads whatever was sent: one odd field hurts no other. */
export const toLegalValues = (sent: unknown): LegalValues => legalValuesRecord().parse(sent);

export const DEFAULT_LEGAL_VALUES = toLegalValues(undefined);

/** For everybody, signed in or not. */
export async function fetchLegalValues(): Promise<LegalValues> {
  const response = await apiClient.get('/api/v1/settings/legal-values');
  return toLegalValues(response.data?.data);
}
