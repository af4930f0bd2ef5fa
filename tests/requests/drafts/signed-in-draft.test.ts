import { websiteEntry } from '@/services/places/website-entry.service';
import {
  beginSignedRequestSession,
  clearSignedRequestDraft,
  currentSignedRequestSession,
  finishSignedResume,
  latestSignedRequestDraft,
  pendingSignedRequest,
  prepareSignedRequestResume,
  readSignedRequestDraft,
  saveSignedRequestDraft,
  signedRequestWasClosed,
  type SignedRequestDraft,
} from '@/services/requests/signed-request-draft.service';
import { getSecureItem, getSecureKeys, setSecureItem } from '@/services/storage/secure-storage';
import { fakeService } from '@/tests/support/fake-service';

fakeService();

const DAY = 86_400_000;
const START = new Date('2026-01-05T04:00:00Z').getTime();
const TOWN = '0b9f1c2e-1111-4222-8333-444455556666';
const id = (digit: number) => `${String(digit).repeat(8)}-1111-4222-8333-444455556666`;

const draftOf = (changes: Partial<SignedRequestDraft> = {}): SignedRequestDraft => ({
  owner: 'ana',
  categoryId: 'c1',
  serviceSlug: 'aircon',
  localityId: null,
  sourceBookingId: null,
  requestId: id(1),
  description: 'Drips water',
  starter: '',
  budgetMin: '500',
  budgetMax: '',
  budgetUnsure: false,
  when: { date: '2026-01-06', window: 'morning' },
  subcategoryId: null,
  savedAddressId: null,
  needsNewAddress: false,
  reattach: false,
  intakeAnswers: { units: 2, split: true },
  numberText: { units: '2' },
  ...changes,
});
const read = (owner = 'ana', category = 'c1') =>
  readSignedRequestDraft(owner, category, null, null);

beforeEach(() => jest.useFakeTimers({ now: START }));

it('keeps a draft for exactly a day after it was last saved', () => {
  expect(saveSignedRequestDraft(draftOf())).toBe(true);
  jest.setSystemTime(START + DAY - 1);
  expect(read()).toEqual(draftOf());
  saveSignedRequestDraft(draftOf({ description: 'Drips a lot' }));
  jest.setSystemTime(START + DAY);
  expect(read()?.description).toBe('Drips a lot');
  jest.setSystemTime(START + 2 * DAY - 1);
  expect(read()).toBeNull();
  expect(getSecureKeys()).toEqual([]);
});

it.each([
  ['ten digits of budget', { budgetMin: '1234567890' }],
  ['a slug in capitals', { serviceSlug: 'Aircon' }],
  ['a slug with two hyphens', { serviceSlug: 'air--con' }],
  ['no town at all', { localityId: undefined }],
  ['a field that nobody knows', { extra: 1 }],
  ['a poisoned answer', { intakeAnswers: JSON.parse('{"__proto__":"x"}') }],
  ['an answer that is a list', { intakeAnswers: { units: ['2'] } }],
])('refuses to save %s', (_what, changes) => {
  expect(saveSignedRequestDraft({ ...draftOf(), ...changes } as SignedRequestDraft)).toBe(false);
  expect(getSecureKeys()).toEqual([]);
});

it('never brings back a request that was sent', () => {
  saveSignedRequestDraft(draftOf());
  clearSignedRequestDraft('ana', id(1));
  expect(saveSignedRequestDraft(draftOf())).toBe(false);
  expect(read()).toBeNull();
  expect([signedRequestWasClosed('ana', id(1)), signedRequestWasClosed('ben', id(1))]).toEqual([
    true,
    false,
  ]);
  jest.setSystemTime(START + DAY);
  expect(signedRequestWasClosed('ana', id(1))).toBe(false);
});

it('lets a form replace only the draft that it started from', () => {
  saveSignedRequestDraft(draftOf());
  const newer = draftOf({ requestId: id(2) });
  expect(saveSignedRequestDraft(newer)).toBe(false);
  expect(saveSignedRequestDraft(newer, id(3))).toBe(false);
  expect(read()?.requestId).toBe(id(1));
  expect(saveSignedRequestDraft(newer, id(1))).toBe(true);
  expect(read()?.requestId).toBe(id(2));
  expect(saveSignedRequestDraft(draftOf(), id(2))).toBe(false);
});

it('offers the draft that was saved last', () => {
  saveSignedRequestDraft(draftOf());
  jest.setSystemTime(START + 1);
  saveSignedRequestDraft(draftOf({ categoryId: 'c2', requestId: id(2) }));
  expect(latestSignedRequestDraft('ana')?.categoryId).toBe('c2');
  jest.setSystemTime(START + 2);
  saveSignedRequestDraft(draftOf());
  expect(latestSignedRequestDraft('ana')?.categoryId).toBe('c1');
});

it('removes what is broken or somebody else’s on the way', () => {
  saveSignedRequestDraft(draftOf());
  const [key = ''] = getSecureKeys();
  const record = getSecureItem(key) ?? '';
  setSecureItem('dalvenora.signed-request.v1.ana:["c2",null,null]', record);
  setSecureItem('dalvenora.signed-request.v1.ana:["c3",null,null]', 'not json');
  setSecureItem('dalvenora.signed-request.v1.ben:["c1",null,null]', record);
  expect([read(), read('ben')]).toEqual([draftOf(), null]);
  expect(getSecureKeys()).toEqual([key]);
});

it('clears one customer without touching another of a similar name', () => {
  for (const owner of ['ana', 'ana:b', 'ana/b']) saveSignedRequestDraft(draftOf({ owner }));
  const session = beginSignedRequestSession('ana');
  expect(beginSignedRequestSession('ana')).toBe(session);
  clearSignedRequestDraft('ana');
  expect(['ana', 'ana:b', 'ana/b'].map((owner) => read(owner) !== null)).toEqual([
    false,
    true,
    true,
  ]);
  expect([
    currentSignedRequestSession('ana', session),
    currentSignedRequestSession('ana', null),
  ]).toEqual([false, true]);
  expect(beginSignedRequestSession('ana')).not.toBe(session);
});

it('hands the chosen draft to the next form of that category and town', () => {
  const draft = draftOf({ localityId: TOWN });
  saveSignedRequestDraft(draft);
  prepareSignedRequestResume(draft);
  expect(websiteEntry('customer-request')).toMatchObject({
    serviceSlug: 'aircon',
    localityId: TOWN,
  });
  expect([
    pendingSignedRequest('ana', 'c1', null),
    pendingSignedRequest('ben', 'c1', TOWN),
  ]).toEqual([null, null]);
  expect(pendingSignedRequest('ana', 'c1', TOWN)).toEqual(draft);
  saveSignedRequestDraft({ ...draft, requestId: id(2) }, id(1));
  expect(pendingSignedRequest('ana', 'c1', TOWN)).toBeNull();
  prepareSignedRequestResume({ ...draft, requestId: id(2) });
  finishSignedResume(id(2));
  expect(pendingSignedRequest('ana', 'c1', TOWN)).toBeNull();
});

it('stands aside while the encrypted store is closed', () => {
  jest.isolateModules(() => {
    // A fresh copy of the modules, whose store nobody has opened.
    const drafts = jest.requireActual<
      typeof import('@/services/requests/signed-request-draft.service')
    >('@/services/requests/signed-request-draft.service');
    expect(drafts.saveSignedRequestDraft(draftOf())).toBe(false);
    expect(drafts.latestSignedRequestDraft('ana')).toBeNull();
    expect(drafts.beginSignedRequestSession('ana')).toBeNull();
    expect(drafts.currentSignedRequestSession('ana', null)).toBe(true);
    expect(() => drafts.clearSignedRequestDraft('ana')).not.toThrow();
  });
});
