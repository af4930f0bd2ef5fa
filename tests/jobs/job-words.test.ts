import { providerReason } from '@/areas/job-state/cancellation-reasons';
import { jobPrice } from '@/areas/jobs/earnings';
import { answerRows, placeRow } from '@/areas/jobs/job/details-words';
import { resolveJobDestination } from '@/areas/jobs/job-destination';
import {
  cancelReasonText,
  checklistLockedLine,
  isStaleJobError,
  jobNextStep,
  jobStatusPill,
  jobWhenLine,
  plainJobStatusError,
} from '@/areas/jobs/provider-job-copy';
import { ApiError } from '@/services/http/api-client.service';
import { earningsOf } from '@/services/leads/provider-commission';

const NOW = Date.parse('2026-01-05T04:00:00Z'); // noon in Manila

it.each([
  ['2026-01-05T15:59:00Z', null, 'Today · 11:59 PM'],
  ['2026-01-06T15:59:00Z', null, 'Tomorrow · 11:59 PM'],
  ['2026-01-06T16:00:00Z', 'night', 'Wed, Jan 7 · 12:00 AM'],
  ['2026-01-05T01:00:00Z', 'morning', 'Today · Morning (8 AM to 12 PM)'],
  ['2026-01-05T01:00:00Z', 'asap', 'Today · As soon as possible'],
  ['soon', 'morning', 'No date yet'],
  [null, null, 'No date yet'],
])('a job at %s in the window %s is "%s"', (at, window, words) => {
  expect(jobWhenLine(at, window, undefined, NOW)).toBe(words);
});

it.each([
  ['emergency', '  ', 'Emergency'],
  ['emergency', ' My son is ill. ', 'Emergency. My son is ill.'],
  ['other', ' ', null],
  ['other', ' Flood ', 'Flood'],
  ['no_such_reason', 'Flood', null],
  [null, 'Flood', null],
])('the reason %s with the note "%s" says "%s"', (value, note, words) => {
  expect(cancelReasonText(value, note)).toBe(words);
});

it('a reason is never longer than the service takes', () => {
  const words = cancelReasonText('cant_make_it', 'x'.repeat(600)) ?? '';
  expect(words).toHaveLength(500);
  expect(words.startsWith("I can't make it. x")).toBe(true);
});

const refusal = (status: number, code: string, message: string) =>
  new ApiError(status, { success: false, error: { statusCode: status, code, message } }, '');

it.each([
  [refusal(409, 'conflict', 'Invalid transition'), true],
  [refusal(422, 'booking_status_changed', 'Look again'), true],
  [refusal(400, 'x', 'Booking cannot transition from paid_out to paid'), true],
  [refusal(409, 'conflict', 'Turn on location first.'), false],
  [refusal(400, 'x', 'A transition is missing.'), false],
  [new TypeError('Network request failed'), false],
])('%s means that the job has changed: %s', (error, isStale) => {
  expect(isStaleJobError(error)).toBe(isStale);
  const words = plainJobStatusError(error, 'Try again.');
  expect(words === 'This job has changed. We refreshed it.').toBe(isStale);
});

it('a status that the app does not know has words, and no next step', () => {
  expect(jobStatusPill('constructor')).toEqual({ label: 'Job', tone: 'neutral' });
  expect(jobNextStep('toString')).toBeNull();
  expect(checklistLockedLine('pending')).toBeNull();
  expect(checklistLockedLine('cancelled_by_admin')).toContain('cancelled');
});

const place = { address: ' 12 Gorordo Avenue ', barangay: 'Kamputhaw', city: 'Cebu City' };

it('a hidden address gives away neither the street nor the pin', () => {
  const hidden = { ...place, addressHidden: true, latitude: 10, longitude: 123 };
  expect(resolveJobDestination(hidden)).toEqual({
    addressHidden: true,
    locality: 'Kamputhaw, Cebu City',
    area: 'Kamputhaw, Cebu City',
    shortAddress: '',
    fullAddress: '',
    pin: null,
    isWritten: false,
    links: null,
  });
});

it.each([
  [{ latitude: 0, longitude: 0 }, '0,0', 'll=0,0&navigate=yes'],
  [{ latitude: 91, longitude: 0 }, null, undefined],
  [{ address: 'Unit 2 & 3' }, null, 'q=Unit%202%20%26%203&navigate=yes'],
])('the way to %j', (job, pin, waze) => {
  const destination = resolveJobDestination(job);
  expect(destination.pin).toBe(pin);
  expect(destination.links?.waze.split('?')[1]).toBe(waze);
});

it.each([
  // The middle of Cebu City as the app knows it, and as the service's own area has it.
  [{ latitude: 10.3157, longitude: 123.8854 }, true],
  [{ latitude: 10.4, longitude: 123.95 }, true],
  [{ latitude: 10.401, longitude: 123.95 }, false],
])('a typed address with the point %j leads there by its words: %s', (point, isWritten) => {
  const areas = [{ centerLat: 10.4, centerLng: 123.95 }];
  const job = { ...place, province: 'Cebu', ...point };
  const destination = resolveJobDestination(job, areas);
  expect(destination).toMatchObject({ isWritten, pin: `${point.latitude},${point.longitude}` });
  expect(destination.links?.google.includes('Gorordo')).toBe(isWritten);
});

it.each([
  ['unpaid_by_job_time', 'The customer did not pay before the job time.'],
  ['some_new_code', 'Some new code'],
  [' Flat tyre ', 'Flat tyre'],
  [' ', null],
])('the reason "%s" of a cancellation reads "%s"', (reason, words) => {
  expect(providerReason(reason)).toBe(words);
});

it.each([
  [{ barangay: 'Kamputhaw' }, 2.44, 'Approximate area', 'Kamputhaw · 2.4 km away'],
  [{ barangay: 'Kamputhaw', latitude: 10, longitude: 123 }, null, 'Kamputhaw', undefined],
  [{ ...place, address: '9 Mango, Cebu City' }, null, '9 Mango, Kamputhaw, Cebu City', undefined],
  [{ latitude: 10, longitude: 123 }, null, 'Map pin', undefined],
  [{}, null, 'No address yet', undefined],
])('the place %j at %s km is "%s"', (job, distance, title, subtitle) => {
  expect(placeRow(resolveJobDestination(job), distance)).toEqual({ title, subtitle });
});

it('answers are read by their questions, or else by their keys', () => {
  const answers = { unit_count: 2, has_ladder: true };
  expect(answerRows([], answers)).toEqual([
    { key: 'unit_count', label: 'Unit count', value: '2' },
    { key: 'has_ladder', label: 'Has ladder', value: 'Yes' },
  ]);
  const asked = [{ key: 'unit_count', label: 'Units', unit: 'pcs', value: 2 }];
  expect(answerRows(asked, answers)).toEqual([
    { key: 'unit_count', label: 'Units', value: '2 pcs' },
  ]);
});

it.each([
  [{ status: 'quoted', servicePrice: 0 }, [{ quotedPrice: 0 }, { quotedPrice: 900 }], 900],
  [{ status: 'quoted', servicePrice: 0 }, [], undefined],
  [{ status: 'paid', servicePrice: 0 }, [{ quotedPrice: 900 }], undefined],
  [{ status: 'paid', servicePrice: 700 }, [{ quotedPrice: 900 }], 700],
  [{ status: 'cancelled_by_admin', servicePrice: 700 }, [], undefined],
] as const)('%j with the quotes %j brings in %s', (job, quotes, centavos) => {
  expect(jobPrice(job, quotes)?.centavos).toBe(centavos);
});

it('earnings are what the commission and the fee leave, in whole centavos', () => {
  const preview = { commissionRateBasisPoints: 1250 };
  const fee = { status: 'estimate', centavos: 4_500 };
  expect(earningsOf(10_003, { ...preview, processorFee: fee })).toMatchObject({
    commission: 1_250,
    fee: 4_500,
    net: 4_253,
  });
  expect(earningsOf(10_003, { ...preview, processorFee: { ...fee, status: 'none' } }).fee).toBe(0);
  expect(earningsOf(10_003, undefined)).toMatchObject({ rate: null, net: 10_003 });
});
