import {
  createEmptyItem,
  linesProblem,
  linesTotal,
  startedLines,
} from '@/areas/leads/quote-builder/line-items';
import {
  acceptableBudget,
  emptyQuote,
  jobLengthOf,
  missingParts,
  quoteOf,
  sendHint,
} from '@/areas/leads/quote-builder/quote-fields';
import { answerFacts } from '@/areas/leads/quote-builder/request-words';

test.each([
  ['', 'hours', {}],
  ['0.25', 'hours', { estimatedDurationMinutes: 15 }],
  ['0.2', 'hours', null],
  ['24', 'hours', { estimatedDurationMinutes: 1440 }],
  ['25', 'hours', null],
  ['abc', 'hours', null],
  ['3', 'days', { estimatedDays: 3 }],
  ['1.5', 'days', null],
  ['366', 'days', null],
] as const)('"%s" %s make %j', (jobLength, jobLengthUnit, length) => {
  expect(jobLengthOf({ ...emptyQuote(), jobLength, jobLengthUnit })).toEqual(length);
});

test.each([
  [{ budgetMax: 10_000 }, 10_000],
  [{ budgetMax: 9_999 }, null],
  [{ budgetMax: 20_000, budgetUnknown: true }, null],
  [{}, null],
])('of %j the budget %s can be accepted', (request, budget) => {
  expect(acceptableBudget(request, 10_000)).toBe(budget);
});

test('an accepted budget sends no lines', () => {
  const fields = { ...emptyQuote(), acceptsBudget: true, isItemized: true };
  const quote = quoteOf(fields, 150_000, 'q');
  expect(quote).toMatchObject({ quotedPrice: 150_000, acceptBudget: true });
  expect(quote).not.toHaveProperty('lineItems');
});

test('names what is missing in the order of the form', () => {
  const standing = { budget: null, minimum: 10_000, isSlotFree: false };
  const fields = { ...emptyQuote(), jobLength: '0', included: '  9 letters  ' };
  const missing = missingParts(fields, standing);
  expect(sendHint(missing)).toBe(
    'To send, add your price, what is included, your earliest date and time window and a valid job length.',
  );
  expect(sendHint(missing.slice(0, 2))).toBe('To send, add your price and what is included.');
  expect(sendHint(missing.slice(0, 1))).toBe('To send, add your price.');
});

describe('lines', () => {
  const line = { ...createEmptyItem(), description: 'Coil clean', unitPrice: '3.33' };
  const started = (...rows: Partial<typeof line>[]) =>
    startedLines(rows.map((row) => ({ ...line, ...row })));

  test('count once they say what or how much', () => {
    const untouched = { description: ' ', unitPrice: '', quantity: '4', unit: 'hour' };
    expect(started(untouched)).toEqual([]);
    expect(linesTotal(started(untouched))).toBeNull();
    // Each line is rounded by itself.
    expect(linesTotal(started({ quantity: '1.5' }, { quantity: '1,000' }, untouched))).toBe(
      500 + 333_000,
    );
  });

  test.each([
    [{}, null],
    [{ unitPrice: '' }, 'Each needs a description, a unit and a price.'],
    [{ unit: ' ' }, 'Each needs a description, a unit and a price.'],
    [{ quantity: '0' }, 'Quantity must be at least 0.01.'],
    [{ quantity: '100000' }, 'Quantity must be at least 0.01.'],
    [{ quantity: 'two', unitPrice: '' }, 'Quantity must be at least 0.01.'],
  ])('with %j read "%s"', (row, words) => {
    expect(linesProblem(started(row), 100)).toBe(
      words && `Complete or remove every started line item. ${words}`,
    );
  });

  test('below the minimum say so, and only together', () => {
    const words = 'Enter an amount of at least ₱5.00.';
    expect(linesProblem(started({}), 500)).toBe(words);
    expect(linesProblem(started({}, {}), 500)).toBeNull();
    expect(linesProblem([], 500)).toBeNull();
  });
});

test('answers show with the words of their questions, or of their keys', () => {
  const floors = { key: 'floors', label: 'How many floors?', unit: 'floors', value: 2 };
  expect(answerFacts({ id: 'r1', intakeQuestions: [floors] })).toEqual([
    { label: 'How many floors?', value: '2 floors' },
  ]);
  expect(answerFacts({ id: 'r1', intakeAnswers: { has_ladder: true, floors: 2 } })).toEqual([
    { label: 'Has Ladder', value: 'Yes' },
    { label: 'Floors', value: '2' },
  ]);
});
