import {
  REQUEST_BUDGET_ORDER as ORDER,
  REQUEST_BUDGET_ZERO as ZERO,
} from '@/areas/requests/request-copy';
import {
  budgetErrorOf,
  buildJobRequest,
  EMPTY_REQUEST_FIELDS,
  hasEnoughWords,
  isAnswered,
  pesoDigits,
  withNumber,
} from '@/areas/requests/request-form/fields';
import type { IntakeField } from '@/services/bookings/booking.types';

const question = (fieldKey: string, fieldType: string, more: Partial<IntakeField> = {}) =>
  ({ id: fieldKey, fieldKey, label: fieldKey, fieldType, ...more }) as IntakeField;

const QUESTIONS = [
  question('units', 'number'),
  question('type', 'choice', { options: ['Split', 'Window'] }),
  question('indoors', 'boolean'),
  question('model', 'text'),
];

it('counts the letters, not the spaces, and not the words that were given', () => {
  expect(hasEnoughWords('a b c d e f g h i')).toBe(false);
  expect(hasEnoughWords('a b c d e f g h i j')).toBe(true);
  expect(hasEnoughWords('Aircon cleaning: one', 'Aircon cleaning: ')).toBe(false);
});

it.each([
  ['900', '500', false, ORDER],
  ['0', '500', false, ZERO],
  ['', '0', false, ZERO],
  ['1500', '', false, null],
  ['', '500', false, null],
  ['900', '500', true, null],
])(
  'a budget from "%s" to "%s" (unsure: %s) gives %s',
  (budgetMin, budgetMax, budgetUnsure, error) => {
    expect(budgetErrorOf({ budgetMin, budgetMax, budgetUnsure })).toBe(error);
  },
);

it.each([
  ['₱1,500,000', '1500000'],
  ['₱1,500.00 ', '1500'],
  ['1,500.00 pesos', '1500'],
  ['about 1,500.00.', '1500'],
  ['1.500', '1500'],
  ['1 500,00', '1500'],
  ['1,500.00 (2 rooms)', '1500'],
  ['1,500 - 2,000', '1500'],
  ['ask me', ''],
  ['1,500,000,000', '900'],
])('a budget that is pasted as "%s" over 900 becomes "%s"', (pasted, pesos) => {
  expect(pesoDigits(pasted, '900')).toBe(pesos);
});

it('a budget that is typed key by key keeps every digit and nothing else', () => {
  const type = (keys: string) => [...keys].reduce((text, key) => pesoDigits(text + key, text), '');
  expect(type('1,500.00')).toBe('150000');
  expect(type('1234567890')).toBe('123456789');
  expect(pesoDigits('150.0', '1500')).toBe('1500');
  // The point that was left out is put back, or the whole is pasted over it.
  expect(pesoDigits('1500.00', '150000')).toBe('1500');
});

it('takes a number as it is typed', () => {
  const after = (text: string) => withNumber(EMPTY_REQUEST_FIELDS, 'units', text);
  expect(after('1.2.3')).toEqual({ numberText: { units: '1.23' }, intakeAnswers: { units: 1.23 } });
  expect(after('2.')).toEqual({ numberText: { units: '2.' }, intakeAnswers: { units: 2 } });
  expect(after('.')).toEqual({ numberText: { units: '.' }, intakeAnswers: {} });
});

it('never asks a question that has no answer', () => {
  const strange = question('colour', 'palette');
  expect(isAnswered(strange, { colour: 'blue' })).toBe(true);
  expect(isAnswered(question('size', 'choice', { options: [] }), { size: 'big' })).toBe(true);
  expect(isAnswered(question('constructor', 'text'), {})).toBe(false);
});

describe('the request that goes out', () => {
  const place = {
    categoryId: 'c1',
    address: '12 Gorordo Avenue',
    barangay: 'Kamputhaw',
    city: 'Cebu City',
    province: 'Cebu',
    latitude: 10.32,
    longitude: 123.9,
  };
  const build = (fields: object, more: object = {}) =>
    buildJobRequest({
      place,
      subcategoryId: null,
      fields: { ...EMPTY_REQUEST_FIELDS, ...fields },
      slot: { date: '2026-01-06', window: 'asap' },
      questions: QUESTIONS,
      mediaIds: [],
      clientRequestId: 'r1',
      ...more,
    });

  it('leaves out what was not given', () => {
    expect(build({ description: ' Leak ', budgetMin: '1500' })).toEqual({
      ...place,
      description: 'Leak',
      preferredWindow: 'asap',
      budgetMin: 150000,
      clientRequestId: 'r1',
    });
  });

  it('carries the answers to the questions of this job type only', () => {
    const intakeAnswers = { units: 2, type: 'Portable', indoors: false, model: ' ', rooms: 3 };
    const sent = build(
      { intakeAnswers, budgetMin: '5', budgetUnsure: true },
      {
        slot: { date: '2026-01-06', window: 'morning' },
        subcategoryId: 's1',
        mediaIds: ['m1'],
        fromBookingId: 'b1',
      },
    );
    expect(sent).toEqual({
      ...place,
      subcategoryId: 's1',
      description: '',
      preferredWindow: 'morning',
      preferredDate: '2026-01-06',
      intakeAnswers: { units: 2, indoors: false },
      mediaIds: ['m1'],
      budgetUnknown: true,
      clientRequestId: 'r1',
      fromBookingId: 'b1',
    });
  });
});
