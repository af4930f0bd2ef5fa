import { z } from 'zod';

import { changeOrderRecord } from '@/services/bookings/booking.types';
import { apiClient } from '@/services/http/api-client.service';
import { pathSegment } from '@/utils/path-segment';
import {
  flag,
  givenList,
  givenText,
  givenWord,
  lazy,
  list,
  maybe,
  number,
  record,
  text,
  type NewWord,
  type RecordOf,
} from '@/utils/record-fields';

type ProofStage =
  'in_progress' | 'provider_submitted' | 'customer_confirmed' | 'disputed' | 'cancelled' | NewWord;

const checklistItemRecord = lazy(() =>
  record({ id: givenText(), title: givenText(), completed: flag(), photoRequired: flag() }),
);
export type ChecklistItem = RecordOf<typeof checklistItemRecord>;

/** Somebody is paid for what stands here, so an answer that lacks a part counts as a failure. */
const proofSummaryRecord = lazy(() =>
  record({
    booking: record({
      /** What the Service Provider wrote when the job was done. */
      completionNotes: text(),
    }),
    readiness: record({
      stage: z.string() as unknown as z.ZodType<ProofStage>,
      readyForProviderCompletion: z.boolean(),
      afterPhotosRequired: z.number(),
      /** What still keeps the Service Provider from finishing. */
      blockers: givenList(record({ code: givenText(), message: givenText() })),
    }),
    photos: givenList(
      record({
        /** "canonical": kept with the booking's photos. */
        source: givenText(),
        photoType: givenText(),
        uploadedByRole: givenWord<'provider' | 'customer'>(),
      }),
    ),
    signatures: record({ records: givenList(record({ id: text() })) }),
    changeOrders: givenList(changeOrderRecord()),
    communications: z.unknown().refine((value) => value != null),
    checklist: maybe(
      record({
        /** Nothing required is left to do. */
        complete: flag(),
        items: list(checklistItemRecord()),
        requiredItems: number(),
        completedRequiredItems: number(),
      }),
    ),
    dispute: maybe(record({ type: text(), status: text() })),
  }),
);
/** The work record of a booking: what was done, and what proves it. */
export type BookingProofSummary = RecordOf<typeof proofSummaryRecord>;

export async function getBookingProofSummary(bookingId: string): Promise<BookingProofSummary> {
  const response = await apiClient.get(`/api/v1/bookings/${pathSegment(bookingId)}/proof-summary`);
  const summary = proofSummaryRecord().safeParse(response.data?.data);
  if (!summary.success) throw new Error('The booking work record response is incomplete.');
  return summary.data;
}
