import type { Booking } from '@/services/bookings/booking.types';
import type { RequestStatus } from '@/services/requests/job-request.types';
import type { fakeService } from '@/tests/support/fake-service';

export const BOOKING_ID = 'b0000000-0000-4000-8000-00000000ab12';

/** One booking on the service with what its page reads, which a test changes as it goes on. */
export function bookedJob(service: ReturnType<typeof fakeService>) {
  const job = {
    booking: {
      id: BOOKING_ID,
      status: 'paid',
      bookingType: 'quote_based',
      customerId: 'u1',
      providerId: 'p1',
      providerUserId: 'u-p1',
      providerDisplayName: 'Reyes Cooling',
      providerPersonName: 'Ana Reyes',
      categoryId: 'c1',
      serviceName: 'Aircon repair',
      description: 'It drips.',
      address: '12 Gorordo Avenue',
      scheduledAt: new Date(Date.now() + 3_600_000).toISOString(),
      createdAt: '2026-01-05T04:00:00Z',
      servicePrice: 150_000,
      totalAmount: 150_000,
      paymentMethod: 'wallet',
      paymentIntentId: 'i1',
      escrowStatus: 'held',
    } as Booking,
    request: { stage: 'waiting', round: 1 } as RequestStatus,
    quotes: [] as object[],
    workRecord: {
      booking: { completionNotes: null as string | null },
      readiness: {
        stage: 'in_progress',
        readyForProviderCompletion: false,
        afterPhotosRequired: 1,
        blockers: [],
      },
      photos: [],
      signatures: { records: [] },
      changeOrders: [] as object[],
      communications: {},
    },
    disputes: [] as object[],
    review: null as object | null,
    tips: [] as object[],
    reschedule: [] as object[],
  };
  // Copies, as a real answer is one.
  const answer = (path: string, read: () => unknown) =>
    service.on('GET', `/api/v1/${path}`, () => ({ data: structuredClone(read()) }));
  answer('bookings/:id', () => ({ ...job.booking, serverTime: new Date().toISOString() }));
  answer('bookings/:id/request-status', () => job.request);
  answer('bookings/:id/quotes', () => job.quotes);
  answer('bookings/:id/proof-summary', () => job.workRecord);
  answer('bookings/:id/change-orders', () => job.workRecord.changeOrders);
  answer('bookings/:id/reschedule-requests', () => job.reschedule);
  answer('reviews/booking/:id', () => job.review);
  answer('tips/booking/:id', () => job.tips);
  service.on('GET', '/api/v1/disputes/my', () => ({
    data: job.disputes,
    pagination: { page: 1, total: job.disputes.length, totalPages: 1 },
  }));
  answer('wallet', () => ({ availableBalance: 50_000 }));
  answer('tips/limits', () => ({ minCents: 2_000, maxCents: 500_000, windowDays: 14 }));
  answer('uploads/booking-photo/:id', () => []);
  answer('job-media/booking/:id', () => ({ items: [], legacyPhotos: [] }));
  return job;
}
