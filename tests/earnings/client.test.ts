import {
  getDailyEarnings,
  getPayoutBanks,
  getPayoutPreferences,
  getPayoutsPage,
  getWalletHistoryPage,
  getWeeklyEarningsStatement,
  requestWithdrawal,
  savePayoutPreferences,
} from '@/services/payments/wallet.service';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();
const HISTORY = '/api/v1/wallet/transactions';
const TRENDS = '/api/v1/providers/me/earnings/trends';
const STATEMENT = '/api/v1/wallet/weekly-statement';
const PREFERENCES = '/api/v1/wallet/payout-preferences';

test.each([
  [
    { total: 41, totalPages: 0 },
    { total: 41, totalPages: 3 },
  ],
  [
    { total: 41, totalPages: '3', page: 9 },
    { total: 41, totalPages: 3 },
  ],
  [undefined, { total: 0, totalPages: 1 }],
])('a list with the paging %j has %j', async (pagination, expected) => {
  const entry = { id: 'e1', amount: 'much', description: null };
  service.on('GET', HISTORY, { data: [entry], pagination });
  const page = await getWalletHistoryPage(2);
  expect(page).toMatchObject({ page: 2, ...expected, items: [{ id: 'e1', amount: 0 }] });
  expect(service.calls[0]?.query).toEqual({ page: '2', pageSize: '20', walletType: 'provider' });
});

test('an odd number counts as none, and an answer without a list as an empty one', async () => {
  service.on('GET', TRENDS, { data: [{ period: '2026-12-01', totalEarned: 'abc', netEarned: 5 }] });
  expect(await getDailyEarnings()).toMatchObject([{ totalEarned: 0, netEarned: 5, jobCount: 0 }]);
  expect(service.calls[0]?.query).toEqual({ period: 'daily', days: '7' });
  service.on('GET', TRENDS, {});
  expect(await getDailyEarnings()).toEqual([]);
});

const WEEK = { weekStart: '2026-12-07', weekEnd: '2026-12-13', completedJobsCount: 2 };

test.each([
  [{ ...WEEK, completedJobsCount: '2' }],
  [{ ...WEEK, weekStart: undefined }],
  [[WEEK]],
  [null],
])('%j is no statement', async (data) => {
  service.on('GET', STATEMENT, { data });
  expect(await getWeeklyEarningsStatement()).toBeNull();
});

test('a statement pauses cash only when it plainly says so', async () => {
  service.on('GET', STATEMENT, { data: { ...WEEK, cashRequestsPaused: 'true' } });
  expect(await getWeeklyEarningsStatement()).toMatchObject({
    ...WEEK,
    cashRequestsPaused: false,
    totalFeeCentavos: 0,
  });
});

test('an account that was never saved is null, an answer without words a failure', async () => {
  service.on('GET', PREFERENCES, { data: null });
  expect(await getPayoutPreferences()).toBeNull();
  service.on('GET', PREFERENCES, { raw: '' });
  await expect(getPayoutPreferences()).rejects.toThrow();
  service.on('GET', '/api/v1/wallet/payout-banks', { data: {} });
  await expect(getPayoutBanks()).rejects.toThrow('The bank list could not be read.');
  service.on('GET', '/api/v1/wallet/payouts', { raw: '' });
  await expect(getPayoutsPage(1)).rejects.toThrow();
});

test('what is sent holds what the caller gave, and any success counts', async () => {
  service.on('PUT', PREFERENCES, { data: null });
  const account = { preferredMethod: 'gcash', destinationAccount: '09171234567' } as const;
  await savePayoutPreferences(account);
  await savePayoutPreferences({ ...account, accountName: '' });
  expect(service.calls.map(({ body }) => body)).toEqual([
    { frequency: 'manual', ...account },
    { frequency: 'manual', ...account, accountName: '' },
  ]);
  service.on('POST', '/api/v1/wallet/withdraw', { status: 202, raw: '' });
  const { destinationAccount } = account;
  await requestWithdrawal({
    amount: 10_000,
    method: 'gcash',
    destinationAccount,
    expectedTransferFee: 0,
  });
});
