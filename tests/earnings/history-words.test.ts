import { providerRowText } from '@/areas/earnings/tab/wallet-history-rows';

test.each([
  ['escrow_release', 5, 'Cancellation fee', 'Cancellation pay'],
  ['escrow_release', 5, 'After partial Refund', 'Job payment after refund'],
  ['escrow_release', 5, null, 'Job payment'],
  ['payout', 5, 'via gcash', 'Withdrawal returned'],
  ['payout', -5, 'Sent via bank_pesonet', 'Withdrawal to PESONet'],
  ['withdrawal', -5, 'via carrier_pigeon', 'Withdrawal to Bank'],
  ['withdrawal', -5, '', 'Withdrawal'],
  ['payment', 5, ' Referral of Ana', 'Referral bonus'],
  ['payment', -5, '', 'Payment'],
  ['service_fee', -5, 'Payment processing fee for a tip', 'Payment processing fee (tip)'],
  ['service_fee', -5, 'Payment processing fee', 'Payment processing fee'],
  ['service_fee', -5, '', 'Fee'],
  ['payout_fee', -5, '', 'Transfer fee'],
  ['refund', -5, '', 'Refund to customer'],
  ['something_new', 0, '', 'Credit'],
  ['something_new', -1, '', 'Wallet entry'],
])('%s of %i with "%s" is called "%s"', (type, amount, description, label) => {
  const entry = { id: 'e1', type, amount, description, createdAt: '' };
  expect(providerRowText(entry).title).toBe(label);
});
