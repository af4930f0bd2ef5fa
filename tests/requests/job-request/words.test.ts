import {
  effectiveRequestStage,
  hasQuotesWaiting,
  requestStageLabel,
} from '@/areas/job-state/request-stage';
import {
  failedMediaLine,
  failedMediaNoun,
  keepLastWordsTogether,
  requestDaysAheadError,
  requestDescribePlaceholder,
  requestSentToast,
  sectionSpoken,
  type RequestMediaKind,
} from '@/areas/requests/request-copy';
import { useWaitlistFlow } from '@/services/places/waitlist-flow.store';

describe('the request form', () => {
  it('gives an example of the very service', () => {
    expect(requestDescribePlaceholder('air-conditioning')).toBe(
      'Example: Bedroom aircon not cold, drips water.',
    );
    for (const slug of ['aircon-servicing', 'constructor', undefined]) {
      expect(requestDescribePlaceholder(slug)).toBe('What do you need done?');
    }
  });

  it.each<[RequestMediaKind[], string]>([
    [['video'], '1 video'],
    [['voice', 'voice', 'voice'], '3 voice notes'],
    [['photo', 'video'], '2 of your photos, videos or voice notes'],
    [[], '0 of your photos, videos or voice notes'],
  ])('names the files %j as "%s"', (kinds, noun) => {
    expect(failedMediaNoun(kinds)).toBe(noun);
  });

  it('speaks of one file and of several', () => {
    expect(failedMediaLine(['photo'])).toBe(
      "1 photo didn't go through. Try again, remove it, or send without it.",
    );
    expect([requestDaysAheadError(1), requestDaysAheadError(0)]).toEqual([
      'Please pick a day up to 1 day ahead.',
      'Please pick a day up to 0 days ahead.',
    ]);
    expect(sectionSpoken('When', 'Needed')).toBe('When, needed');
  });

  it.each([
    [' Ana ', 'Request sent. Thank you, Ana.'],
    ['Tester', 'Request sent. Thank you, Tester.'],
    ['TEST-1', 'Request sent. Thank you.'],
    ['  ', 'Request sent. Thank you.'],
  ])('thanks "%s"', (name, words) => {
    expect(requestSentToast(name)).toBe(words);
  });

  it('keeps the last two words on one line', () => {
    expect(keepLastWordsTogether('Get free quotes')).toBe('Get free\u00A0quotes');
    expect(['Quotes', 'Get free '].map(keepLastWordsTogether)).toEqual(['Quotes', 'Get free ']);
  });
});

describe('the stage of a request', () => {
  const request = { bookingType: 'quote_based', status: 'quoted' };

  it('goes on searching after the first round', () => {
    expect([2, '2', 1, null].map((round) => effectiveRequestStage('no_pros', round))).toEqual([
      'reopened',
      'reopened',
      'no_pros',
      'no_pros',
    ]);
    expect(effectiveRequestStage('waiting', 3)).toBe('waiting');
  });

  it('tells whether quotes wait', () => {
    const cases = [
      request,
      { ...request, requestStage: 'waiting' },
      { ...request, status: 'requested', requestStage: 'quote_ready' },
      { ...request, status: 'cancelled_by_customer', requestStage: 'quote_ready' },
      { ...request, bookingType: 'fixed_price' },
    ];
    expect(cases.map(hasQuotesWaiting)).toEqual([true, false, true, false, false]);
  });

  it.each([
    [{ requestStage: 'quote_ready', openQuoteCount: 1 }, 'Quote ready'],
    [{ requestStage: 'quote_ready', openQuoteCount: 4 }, '4 quotes ready'],
    [{ requestStage: 'closed', status: 'cancelled_by_provider' }, 'Closed'],
    [{ requestStage: 'closed', status: 'cancelled_by_customer' }, 'Cancelled'],
    [{ requestStage: 'booked' }, null],
    [{ requestStage: 'waiting', bookingType: 'fixed_price' }, null],
  ])('%j is labelled "%s"', (fields, label) => {
    expect(requestStageLabel({ ...request, ...fields })).toBe(label);
  });
});

it('hands one place at a time to the waiting list', () => {
  const place = { province: 'Cebu', cityMunicipality: 'Toledo', reason: 'outside_coverage' };
  const flow = () => useWaitlistFlow.getState();
  flow().setComingSoon(place);
  expect(flow()).toMatchObject({ place, justOutside: false, reason: 'outside_coverage' });
  flow().setComingSoon(place, true, 'service_closed');
  expect(flow()).toMatchObject({ justOutside: true, reason: 'service_closed' });
  flow().setOpenArea(place);
  expect(flow()).toMatchObject({
    place: undefined,
    justOutside: false,
    reason: undefined,
    openArea: place,
  });
});
