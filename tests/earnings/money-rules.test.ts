import {
  accountKindChanged,
  accountProblem,
  amountInputText,
  maskAccount,
  payoutDestination,
  payoutStatusDisplay,
  signedPeso,
  signedPesoSpoken,
} from '@/areas/earnings/payout-methods';
import {
  isPayoutMethodPaused,
  readPayoutMoneyConfig,
  withdrawalFee,
} from '@/areas/earnings/payout-money';
import type { PayoutMethod } from '@/services/payments/payout.types';
import { formatPHP, parseAmountInput } from '@/utils/money';

test.each([
  ['₱ 1,000.5', 100_050],
  ['1,234,567.89', 123_456_789],
  ['007', 700],
  ['0', 0],
  ['1000,000', null],
  ['1,00', null],
  ['1.', null],
  ['.5', null],
  ['1.234', null],
  ['-5', null],
  ['  ', null],
  ['99999999999999999', null],
])('"%s" typed as an amount is %p centavos', (text, centavos) => {
  expect(parseAmountInput(text)).toBe(centavos);
});

test.each<[PayoutMethod, string, string | null]>([
  ['gcash', '0917-123 4567', null],
  ['maya', '9171234567', 'Use an 11-digit number that starts with 09'],
  ['bank_pesonet', '1234 5678', null],
  ['bank_instapay', '12345678901234567', 'Use 8 to 16 digits'],
  ['bank_instapay', '1234 5678 9O12', 'Use 8 to 16 digits'],
  ['bank_instapay', 'Acct. no. 1234-5678-9012 BPI', null],
  ['bank_instapay', ' - ', 'Enter the account number'],
])('the %s account "%s" has the problem %p', (method, account, problem) => {
  expect(accountProblem(method, account)).toBe(problem);
});

test('an account shows only its last four digits', () => {
  expect(payoutDestination('gcash', '0917 123 4567')).toBe('GCash ••••4567');
  expect([maskAccount('12'), maskAccount(null)]).toEqual(['••••', '••••']);
});

test.each<[PayoutMethod | null, PayoutMethod, boolean]>([
  [null, 'maya', false],
  ['gcash', 'maya', false],
  ['bank_instapay', 'bank_pesonet', false],
  ['gcash', 'bank_pesonet', true],
  ['bank_pesonet', 'maya', true],
])('a number typed for %p does for %p, or is emptied: %p', (previous, next, isEmptied) => {
  expect(accountKindChanged(previous, next)).toBe(isEmptied);
});

test('amounts carry a real minus sign, and are spoken in words', () => {
  const texts = [0, -12_345].map((amount) => [
    signedPeso(amount, formatPHP),
    signedPesoSpoken(amount, formatPHP),
  ]);
  expect(texts).toEqual([
    ['+₱0.00', 'plus ₱0.00'],
    ['−₱123.45', 'minus ₱123.45'],
  ]);
  expect([5, 10_000].map(amountInputText)).toEqual(['0.05', '100.00']);
});

test('a status that this version does not know is being updated', () => {
  expect(payoutStatusDisplay('on_the_moon')).toEqual({ label: 'Updating', tone: 'neutral' });
});

test.each([0, -5, 100.5, '10000', null])('%p is no minimum', (minimumWithdrawalAmount) => {
  expect(readPayoutMoneyConfig({ minimumWithdrawalAmount }).minimumWithdrawal).toBeNull();
});

test('only a plain false pauses a method, and an odd fee costs nothing', () => {
  const rules = readPayoutMoneyConfig({
    payouts: {
      transferFeePaidBy: 'provider',
      methods: {
        gcash: {},
        maya: { enabled: 'false', transferFee: -1 },
        bank_instapay: { enabled: false, transferFee: 1500 },
        bank_pesonet: 'off',
        constructor: { enabled: false },
      },
    },
  });
  expect(rules).toEqual({
    minimumWithdrawal: null,
    transferFeePaidBy: null,
    methods: {
      gcash: { enabled: true, transferFee: 0 },
      maya: { enabled: true, transferFee: 0 },
      bank_instapay: { enabled: false, transferFee: 1500 },
    },
  });
  const paused = (['bank_instapay', 'bank_pesonet', null] as const).map((method) =>
    isPayoutMethodPaused(rules, method),
  );
  expect(paused).toEqual([true, false, false]);
});

test.each([
  ['service_provider', 'gcash', 1_000, { fee: 1_500, receives: -500 }],
  ['service_provider', 'maya', 1_000, null],
  ['service_provider', 'gcash', null, null],
  ['dalvenora', 'gcash', 1_000, null],
] as const)('paid by %s, %s: a withdrawal of %p costs %j', (payer, method, amount, fee) => {
  const methods = { gcash: { transferFee: 1_500 } };
  const rules = readPayoutMoneyConfig({ payouts: { transferFeePaidBy: payer, methods } });
  expect(withdrawalFee(rules, method, amount)).toEqual(fee);
});
