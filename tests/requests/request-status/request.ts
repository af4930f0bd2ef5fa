import type { Booking } from '@/services/bookings/booking.types';
import type { Quote } from '@/services/quotes/quote.types';
import type { InvitedProvider, RequestStatus } from '@/services/requests/job-request.types';
import type { fakeService } from '@/tests/support/fake-service';

export const BOOKING_ID = 'b0000000-0000-4000-8000-00000000ab12';

export const quote = (fields: Partial<Quote> = {}): Quote => ({
  id: 'q1',
  bookingId: BOOKING_ID,
  providerId: 'p1',
  providerUserId: 'u-p1',
  status: 'submitted',
  expiresAt: new Date(Date.now() + 3_600_000).toISOString(),
  quotedPrice: 150000,
  provider: { name: 'Grace Alcantara', ratingAverage: 4.8, isNew: false },
  ...fields,
});

/** One request on the service, which a test changes as it goes on. */
export function sentRequest(service: ReturnType<typeof fakeService>) {
  const request = {
    status: {
      stage: 'waiting',
      status: 'requested',
      round: 1,
      roundOpenedAt: new Date(Date.now() - 300_000).toISOString(),
      stillLooking: false,
      stillLookingAfterMinutes: 30,
      notifiedProviderCount: 2,
      openQuoteCount: 0,
      maxOpenQuotes: 3,
      serviceName: 'Deep cleaning',
    } as RequestStatus,
    booking: {
      id: BOOKING_ID,
      status: 'requested',
      bookingType: 'quote_based',
      categoryId: 'c1',
      description: 'Two bedrooms.',
      city: 'Cebu City',
      createdAt: '2026-01-05T04:00:00Z',
    } as Booking,
    quotes: [] as Quote[],
    invited: [] as InvitedProvider[],
    /** A Service Provider sends a quote. */
    quoteComes(fields?: Partial<Quote>) {
      request.quotes.push(quote(fields));
      Object.assign(request.status, {
        stage: 'quote_ready',
        status: 'quoted',
        openQuoteCount: request.quotes.length,
      });
      request.booking.status = 'quoted';
    },
    /** The customer's own cancelling or changing, or the service's end of it. */
    ends(cancellationReason: string | null = null) {
      Object.assign(request.status, {
        stage: 'closed',
        status: 'cancelled_by_customer',
        cancellationReason,
      });
      Object.assign(request.booking, {
        status: 'cancelled_by_customer',
        cancellationNoCharge: true,
      });
    },
  };
  // Copies, as a real answer is one.
  const answer = (read: () => unknown) => () => ({ data: structuredClone(read()) });
  const path = '/api/v1/bookings/:id';
  service.on(
    'GET',
    `${path}/request-status`,
    answer(() => request.status),
  );
  service.on(
    'GET',
    path,
    answer(() => request.booking),
  );
  service.on(
    'GET',
    `${path}/quotes`,
    answer(() => request.quotes),
  );
  service.on(
    'GET',
    `${path}/invited-providers`,
    answer(() => request.invited),
  );
  service.on('GET', '/api/v1/job-media/booking/:id', { data: { items: [], legacyPhotos: [] } });
  service.on('GET', '/api/v1/catalog', { data: [] });
  service.on('GET', '/api/v1/notifications', { data: [], meta: { unread: 0 } });
  service.on('GET', '/api/v1/bookings/requests/summary', { data: { awaitingDecisionCount: 0 } });
  return request;
}
