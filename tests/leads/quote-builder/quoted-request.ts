import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import { addDaysToDateKey, manilaDateKey } from '@/services/requests/time-windows';
import type { fakeService } from '@/tests/support/fake-service';

export const REQUEST_ID = 'b0000000-0000-4000-8000-00000000ab12';
const QUOTE_ID = 'd0000000-0000-4000-8000-000000000001';

export const LEAD = '/api/v1/providers/me/job-requests/:id';
export const QUOTES = '/api/v1/bookings/:id/quotes';

export const inDays = (days: number) => addDaysToDateKey(manilaDateKey(), days);

/** One customer's request as a Service Provider sees it on the service. A test changes it as it goes on. */
export function quotedRequest(service: ReturnType<typeof fakeService>) {
  const request = {
    id: REQUEST_ID,
    serviceName: 'Aircon repair',
    customerName: 'Liza',
    description: 'The bedroom unit drips.',
    budgetMax: 150_000,
    preferredDate: inDays(2),
    preferredWindow: 'morning',
    createdAt: new Date().toISOString(),
    viewedAt: null,
    myQuote: null,
  } as ProviderJobRequest;

  const held = {
    request,
    daysOff: [] as string[],
    /** Set after the days off. */
    specialHours: [] as string[],
    /** The quote is with the service now. */
    store(fields: object = {}): void {
      request.myQuote = {
        id: QUOTE_ID,
        bookingId: REQUEST_ID,
        status: 'submitted',
        displayStatus: 'waiting',
        quotedPrice: 150_000,
        description: 'Cleaning and a new drain hose.',
        couldChangeIf: 'The compressor is broken.',
        earliestDate: inDays(2),
        earliestTimeWindow: 'morning',
        ...fields,
      };
    },
  };

  service.on('GET', LEAD, () => ({ data: request }));
  service.on('GET', '/api/v1/providers/me/job-requests/summary', { data: {} });
  service.on('GET', '/api/v1/providers/me/job-requests', { raw: { requests: [], total: 0 } });
  service.on('GET', QUOTES, () => ({ data: request.myQuote ? [request.myQuote] : [] }));
  service.on('GET', '/api/v1/job-media/booking/:id', { data: { items: [], legacyPhotos: [] } });
  const entry = (overrideDate: string, isAvailable: boolean) => ({
    id: `${overrideDate} ${isAvailable}`,
    overrideDate,
    isAvailable,
  });
  service.on('GET', '/api/v1/providers/me/availability/overrides', () => ({
    data: [
      ...held.daysOff.map((date) => entry(date, false)),
      ...held.specialHours.map((date) => entry(date, true)),
    ],
  }));
  service.on('GET', '/api/v1/providers/me/commission-preview', {
    data: {
      commissionRateBasisPoints: 1200,
      processorFee: { status: 'estimate', centavos: 1_500 },
    },
  });
  return held;
}
