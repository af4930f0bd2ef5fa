/** Repeat bookings: one service at one address, again and again. Centavos; dates and times are the service's own texts. */
import {
  givenNumber,
  givenText,
  givenWord,
  id,
  lazy,
  number,
  record,
  text,
  type RecordOf,
} from '@/utils/record-fields';

export type RecurringFrequency = 'weekly' | 'bi_weekly' | 'monthly';
export type RecurringPlanStatus = 'active' | 'paused' | 'cancelled';
export type RecurringVisitStatus =
  'pending' | 'created' | 'skipped' | 'failed' | 'substituted' | 'completed' | 'cancelled';

export const recurringPlanRecord = lazy(() =>
  record({
    id: id(),
    status: givenWord<RecurringPlanStatus>(),
    frequency: givenWord<RecurringFrequency>(),
    /** 0 for Sunday to 6. */
    preferredDay: number(),
    /** "HH:MM" */
    preferredTime: text(),
    categoryName: text(),
    subcategoryName: text(),
    /** Only where one Service Provider does all visits. */
    providerName: text(),
    // Of one visit; the total is with the fee.
    servicePrice: number(),
    serviceFee: number(),
    totalAmount: number(),
    /** None while nothing is planned. */
    nextScheduledDate: text(),
    totalCompleted: number(),
    totalSkipped: number(),
    address: text(),
    barangay: text(),
    city: text(),
    createdAt: text(),
  }),
);
export type RecurringPlan = RecordOf<typeof recurringPlanRecord>;

export const recurringVisitRecord = lazy(() =>
  record({
    id: id(),
    scheduledDate: givenText(),
    status: givenWord<RecurringVisitStatus>(),
    bookingId: text(),
    /** Why the visit couldn't be booked, in a sentence. */
    failureReason: text(),
  }),
);
export type RecurringVisit = RecordOf<typeof recurringVisitRecord>;

/** What one visit would cost now. */
export const pricePreviewRecord = lazy(() =>
  record({ totalAmount: givenNumber(), servicePrice: givenNumber(), serviceFee: givenNumber() }),
);
export type RecurringPricePreview = RecordOf<typeof pricePreviewRecord>;

/** When the visits take place. */
export type RecurringSchedule = {
  frequency: RecurringFrequency;
  /** 0 for Sunday to 6. */
  preferredDay: number;
  /** "HH:MM" */
  preferredTime: string;
};
