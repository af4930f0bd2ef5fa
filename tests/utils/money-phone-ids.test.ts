import { estimateProviderCommission } from '@/services/leads/provider-commission';
import { formatCommissionRate, formatPHP } from '@/utils/money';
import { formatPHPhone, normalizePHPhone, validatePHPhone } from '@/utils/ph-phone';
import { estimateTextWidth, fitFontSize } from '@/utils/text-width';
import { uuidV4 } from '@/utils/uuid-v4';
import { isValidEmail } from '@/utils/validators';

it.each([
  [0, '₱0.00'],
  [5, '₱0.05'],
  [123450, '₱1,234.50'],
  [100000000, '₱1,000,000.00'],
  [-123450, '-₱1,234.50'],
  [NaN, ''],
])('%s centavos are %s', (centavos, words) => {
  expect(formatPHP(centavos)).toBe(words);
});

it.each([
  [0, '0%'],
  [0.07, '7%'],
  [0.125, '12.5%'],
  [0.1225, '12.25%'],
  [1, '100%'],
])('a rate of %s is %s', (rate, words) => {
  expect(formatCommissionRate(rate)).toBe(words);
});

describe('phone numbers', () => {
  it.each([
    '09171234567',
    '+639171234567',
    '9171234567',
    '0917-123-4567',
    '(0917) 123 4567',
    '+63 0917 123 4567',
    '\u202A+63\u00A0917\u2013123\u20134567\u202C', // as contacts and web pages copy it
  ])('%s is one', (typed) => {
    expect(validatePHPhone(typed)).toBe(true);
    expect(normalizePHPhone(typed)).toBe('+639171234567');
    expect(formatPHPhone(typed)).toBe('+63 917 123 4567');
  });

  it.each(['639171234567', '+63 8123 4567', '0917123456', '091712345678', '0917 12', ''])(
    '"%s" is none',
    (typed) => {
      expect(validatePHPhone(typed)).toBe(false);
      expect(formatPHPhone(typed)).toBe(typed);
    },
  );

  it('keep their form when the service hides some digits', () => {
    expect(formatPHPhone('+63917***4567')).toBe('+63 917 *** 4567');
  });
});

it.each([
  ['a@b.co', true],
  ['a@b', false],
  ['a b@c.co', false],
  ['a@@b.co', false],
])('%s as an e-mail address: %s', (text, valid) => {
  expect(isValidEmail(text)).toBe(valid);
});

describe('new ids', () => {
  const VERSION_4 = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;
  const original = Object.getOwnPropertyDescriptor(globalThis, 'crypto');
  const setCrypto = (value: unknown) =>
    Object.defineProperty(globalThis, 'crypto', { value, configurable: true });

  afterEach(() => {
    if (original) Object.defineProperty(globalThis, 'crypto', original);
    else Reflect.deleteProperty(globalThis, 'crypto');
  });

  it.each([
    ['without a generator of the platform', undefined],
    [
      'when the generator refuses',
      {
        randomUUID: () => {
          throw new Error('insecure page');
        },
      },
    ],
  ])('are random UUIDs %s', (_when, crypto) => {
    setCrypto(crypto);
    const ids = Array.from({ length: 50 }, uuidV4);
    expect(new Set(ids).size).toBe(50);
    for (const id of ids) expect(id).toMatch(VERSION_4);
  });
});

describe('the commission', () => {
  it.each([
    [100000, { commissionRateBasisPoints: 1250 }, { rate: 0.125, amountCentavos: 12500 }],
    [
      100000,
      { commissionRateBasisPoints: 1250.5, commissionRate: 0.125 },
      { rate: 0.125, amountCentavos: 12500 },
    ],
    [99999, { commissionRate: 0.12345 }, { rate: 0.12345, amountCentavos: 12345 }],
    [100000, { commissionRateBasisPoints: 0 }, { rate: 0, amountCentavos: 0 }],
    [1, { commissionRateBasisPoints: 1250 }, { rate: 0.125, amountCentavos: 0 }],
    [4, { commissionRateBasisPoints: 1250 }, { rate: 0.125, amountCentavos: 1 }],
    [100000, { commissionRateBasisPoints: 10001 }, null],
    [100000, null, null],
  ])('on %s centavos with %j', (amount, preview, estimate) => {
    expect(estimateProviderCommission(amount, preview)).toEqual(estimate);
  });
});

describe('text widths', () => {
  it.each([
    ['Terms of Service', 14, 112.826],
    ['Customer', 14, 65.338],
    ['₱500', 10, 26.68],
    ['ñ😀', 10, 20],
    ['', 14, 0],
  ])('"%s" at %i is %d wide', (text, size, width) => {
    expect(estimateTextWidth(text, size)).toBeCloseTo(width, 6);
  });

  it('decide the largest size at which every label fits', () => {
    expect(fitFontSize(['Customer', 'Terms of Service'], 104.767, [14, 13, 12])).toBe(13);
    expect(fitFontSize(['Terms of Service'], 10, [14, 13, 12])).toBe(12);
    expect(fitFontSize([''], -1, [14, 13])).toBe(13);
    expect(fitFontSize([], -1, [14, 13])).toBe(14);
    expect(fitFontSize(['a'], 100, [])).toBe(12);
  });
});
