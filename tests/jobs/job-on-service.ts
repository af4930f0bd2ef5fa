import type { BookingProofSummary } from '@/services/bookings/booking-proof-summary.service';
import type { Booking, ChangeOrder } from '@/services/bookings/booking.types';
import type { fakeService, ServiceAnswer, ServiceCall } from '@/tests/support/fake-service';

export const JOB_ID = 'b0000000-0000-4000-8000-00000000ab12';

type Photo = { id: string; photoType: string; uploadedByRole: string; storageUrl: string };

/** One job on the service with all that its screens read, which a test changes as it goes on. */
export function jobOnService(service: ReturnType<typeof fakeService>) {
  const job = {
    booking: {
      id: JOB_ID,
      status: 'paid',
      bookingType: 'fixed_price',
      serviceName: 'Aircon repair',
      customerName: 'Liza Ramos',
      address: '12 Gorordo Avenue',
      barangay: 'Kamputhaw',
      city: 'Cebu City',
      latitude: 10.32,
      longitude: 123.9,
      scheduledAt: '2026-01-06T01:00:00Z',
      createdAt: '2026-01-05T04:00:00Z',
      servicePrice: 150_000,
      escrowStatus: 'held',
    } as Booking,
    record: {
      booking: { completionNotes: null },
      readiness: {
        stage: 'in_progress',
        readyForProviderCompletion: false,
        afterPhotosRequired: 2,
        blockers: [],
      },
      photos: [],
      signatures: { records: [] as { id: string }[] },
      changeOrders: [],
      communications: {},
      checklist: null,
    } as unknown as BookingProofSummary,
    charges: [] as Partial<ChangeOrder>[],
    photos: [] as Photo[],
    disputes: [] as object[],
    staff: [] as object[],
    quotes: [] as object[],
    review: null as object | null,
    reschedule: [] as object[],
    timeOff: [] as object[],
    commission: { tier: 'verified', commissionRateBasisPoints: 1200 } as object,
  };
  // Copies, as a real answer is one.
  const answer = (path: string, read: (call: ServiceCall) => unknown) =>
    service.on('GET', `/api/v1/${path}`, (call) => ({ data: structuredClone(read(call)) }));
  answer('bookings/:id', () => job.booking);
  answer('bookings/:id/proof-summary', () => job.record);
  answer('bookings/:id/change-orders', () => job.charges);
  answer('bookings/:id/quotes', () => job.quotes);
  answer('bookings/:id/reschedule-requests', () => job.reschedule);
  answer('providers/me/job-requests/:id', () => ({ id: JOB_ID }));
  answer('providers/me/commission-preview', () => job.commission);
  answer('providers/staff', () => job.staff);
  answer('providers/me/availability/overrides', () => job.timeOff);
  answer('service-areas', () => []);
  answer('reviews/booking/:id/customer-review', () => job.review);
  answer('job-media/booking/:id', () => ({ items: [], legacyPhotos: [] }));
  answer('disputes/my', () => job.disputes);
  answer('uploads/booking-photo/:id', ({ query }) =>
    job.photos.filter(({ photoType }) => !query.photoType || photoType === query.photoType),
  );
  answer('jobs/:id/checklist', () => ({ sections: [] }));

  service.on('PATCH', '/api/v1/bookings/:id/status', ({ body }) => {
    job.booking.status = (body as { status: Booking['status'] }).status;
    return { data: structuredClone(job.booking) };
  });
  service.on('POST', '/api/v1/uploads/booking-photo', ({ body }) => {
    const { photoType } = body as { photoType: string };
    const id = `photo-${job.photos.length + 1}`;
    const photo = { id, photoType, uploadedByRole: 'provider', storageUrl: `/${id}.jpg` };
    job.photos.push(photo);
    return { data: photo };
  });
  service.on('POST', '/api/v1/uploads/booking-signature', () => {
    job.record.signatures.records.push({ id: 's1' });
    return { data: { storageUrl: '/signature.png' } };
  });
  return job;
}

/** Carries the call out on the service, and loses the answer. */
export const butLost =
  (carryOut: () => void): (() => ServiceAnswer) =>
  () => {
    carryOut();
    return 'no-connection';
  };
