import {
  askingAudienceOf,
  lengthNotice,
  raisedTopic,
  websitePage,
} from '@/areas/support/assistant/assistant-rules';
import { chatOpening, helpAudienceOf } from '@/areas/support/assistant/chat-opening';
import { supportAppScreenRoute } from '@/areas/support/assistant/support-app-screens';

const ID = '6f4a1924-ecb9-46e2-ab34-25315ca8b2b2';
const OTHER = '0c2fb1ab-58a6-4c1c-9f3c-0d1c3c8f0f11';

test.each([
  ['/help/paying', 'https://dalvenora.ph/help/paying'],
  ['https://dalvenora.ph', 'https://dalvenora.ph'],
  ['HTTPS://WWW.Dalvenora.PH/Help', 'HTTPS://WWW.Dalvenora.PH/Help'],
  ['//evil.example/a', null],
  ['http://dalvenora.ph/help', null],
  ['https://dalvenora.ph.evil.example/', null],
  ['https://dalvenora.ph@evil.example/', null],
  ['https://dalvenora.ph:8443/', null],
  ['https://dalvenoraxph/', null],
  ['https://help.dalvenora.ph/', null],
  ['javascript:alert(1)', null],
])('an answer from %s opens %s', (source, page) => {
  expect(websitePage(source, 'dalvenora.ph')).toBe(page);
  expect(websitePage(source, '')).toBeNull();
});

test('an answer opens the screen of the side that is helped', () => {
  expect(supportAppScreenRoute('app:profile', 'customer')).toBe('/(tabs)/profile');
  expect(supportAppScreenRoute('app:profile', 'provider')).toBe(
    '/(provider-tabs)/provider-profile',
  );
  expect(supportAppScreenRoute('app:jobs', 'customer')).toBeNull();
  expect(supportAppScreenRoute('app:Jobs', 'provider')).toBeNull();
});

test.each([
  ['safety', 'payment', 'safety'],
  ['payment', 'account', 'payment'],
  ['account', 'payment', 'payment'],
  ['payment', 'safety', 'safety'],
  [null, 'account', 'account'],
  ['account', null, 'account'],
] as const)('a talk about %s with an answer about %s is about %s', (topic, reason, raised) => {
  expect(raisedTopic(topic, reason)).toBe(raised);
});

test.each([
  ['customer', null, 'customer', undefined],
  ['provider', null, 'customer', 'provider'],
  ['customer', null, 'provider_staff', 'customer'],
  ['provider', null, 'provider_staff', undefined],
  ['provider', 'application', 'provider', 'provider'],
  ['customer', null, null, undefined],
] as const)('help for a %s on %s asks for a %s as %s', (audience, topic, role, asked) => {
  expect(askingAudienceOf(audience, topic, role)).toBe(asked);
});

test('a text is too long by its words, and at its end by all that was typed', () => {
  expect(lengthNotice(` ${'a'.repeat(250)} `)).toBeNull();
  expect(lengthNotice('a'.repeat(251))).toMatch(/^That is longer than one question/);
  expect(lengthNotice('a'.repeat(2000))).toMatch(/^This is the longest/);
});

describe('a link to the assistant', () => {
  test.each([
    [{ bookingId: ID.toUpperCase() }, { context: { bookingId: ID }, invalidContext: false }],
    [{ bookingId: '' }, { context: {}, invalidContext: false }],
    [{ bookingId: [ID, ID] }, { context: {}, invalidContext: false }],
    [{ bookingId: 'DV-2026-1234' }, { invalidContext: true }],
    [{ projectId: ID, bookingId: OTHER }, { invalidContext: true }],
    [{ projectId: ID, businessAccountId: OTHER }, { invalidContext: true }],
    [{ bookingId: ID, businessAccountId: OTHER }, { invalidContext: false }],
    [{ safetyConcern: '1', type: 'payment_issue' }, { initialTopic: 'safety' }],
    [{ safetyConcern: ' 1', type: 'payment_issue' }, { initialTopic: 'payment' }],
    [{ type: 'payment_issue ' }, { initialTopic: null }],
    [{ type: 'provider_application' }, { initialTopic: 'application' }],
    [{ description: '  ', subject: ' Payouts locked ' }, { initialMessage: 'Payouts locked' }],
    [{ description: 'Help. ', subject: 'Payouts' }, { initialMessage: 'Help.' }],
  ])('with %j opens it on %j', (params, opening) => {
    expect(chatOpening(params)).toMatchObject(opening);
  });

  test.each([
    ['provider_application', 'customer', 'provider'],
    [undefined, 'customer', 'customer'],
    [undefined, 'provider', 'provider'],
    // A team member.
    [undefined, null, 'provider'],
  ] as const)('about %s, on the side of a %s, is help for a %s', (type, side, audience) => {
    expect(helpAudienceOf(type, side)).toBe(audience);
  });
});
