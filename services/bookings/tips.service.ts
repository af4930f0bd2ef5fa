/** Tips for the Service Provider of a finished job. Amounts are whole centavos. */
import { z } from 'zod';

import { apiClient } from '@/services/http/api-client.service';
import { answerExtra, answerRecord, answerRecords } from '@/services/http/service-answer';
import { pathSegment } from '@/utils/path-segment';
import { givenNumber, lazy, number, record, text, type RecordOf } from '@/utils/record-fields';
import { filled } from '@/utils/records';

const BASE = '/api/v1/tips';

export interface NewTip {
  bookingId: string;
  amount: number;
  paymentMethod: 'wallet';
  message?: string;
}

const tipRecord = lazy(() =>
  record({ bookingId: text(), amount: givenNumber(), message: text(), createdAt: text() }),
);
export type Tip = RecordOf<typeof tipRecord>;

const tipLimitsRecord = lazy(() =>
  record({
    minCents: number(),
    maxCents: number(),
    /** How long after the job a tip may be given. */
    windowDays: number(),
    /** Where this stands in the answer, whatever it holds, amounts in pesos are offered in place of percentages. */
    presetAmountsPhp: z.unknown().optional(),
  }),
);
export type TipLimits = RecordOf<typeof tipLimitsRecord>;

export const getTipLimits = async (): Promise<TipLimits> =>
  answerRecord(await apiClient.get(`${BASE}/limits`), tipLimitsRecord);

export const getBookingTips = async (bookingId: string): Promise<Tip[]> =>
  answerRecords(await apiClient.get(`${BASE}/booking/${pathSegment(bookingId)}`), tipRecord);

export const sendTip = async (tip: NewTip): Promise<Tip | undefined> =>
  answerExtra(await apiClient.post(BASE, filled(tip)), tipRecord);
