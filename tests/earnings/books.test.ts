import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { idOf } from '@/local-service/ids';
import { takeStep } from '@/local-service/job-road';
import { localService } from '@/tests/local-service/client';
import { until } from '@/tests/support/until';

const service = localService({ jobStepMs: 500 });
const PRICE = 120_000;
const NET = 105_600;

test('a job that is confirmed shows in all the books, and is withdrawn once', async () => {
  const { accessToken: token } = await service.signIn(SEEDED_ACCOUNTS.provider);
  const read = async (path: string) => (await service.call('GET', path, { token })).data;
  const job = service.world.bookings.get(idOf('booking', 'aircon'))!;
  for (const status of ['provider_en_route', 'provider_arrived', 'in_progress'] as const)
    takeStep(service.world, job, status);
  takeStep(service.world, job, 'completed_by_provider');
  expect(await read('/providers/me/earnings/summary')).toMatchObject({
    pendingEscrow: NET,
    earnedThisMonth: 0,
  });

  takeStep(service.world, job, 'confirmed');
  const wallet = () => read('/wallet?walletType=provider');
  expect(await wallet()).toEqual({ availableBalance: NET, pendingBalance: 0 });
  expect(await read('/providers/me/earnings/summary')).toMatchObject({
    pendingEscrow: 0,
    earnedThisMonth: NET,
  });
  expect(await read('/providers/me/earnings/trends?period=daily&days=7')).toMatchObject([
    { totalEarned: PRICE, totalCommission: PRICE - NET, netEarned: NET, jobCount: 1 },
  ]);
  expect(await read('/wallet/weekly-statement')).toMatchObject({
    completedJobsCount: 1,
    netEarningsCentavos: NET,
  });

  const withdraw = () =>
    service.call('POST', '/wallet/withdraw', {
      token,
      body: {
        amount: 100_000,
        method: 'gcash',
        destinationAccount: '09171234567',
        expectedTransferFee: 1_000,
      },
    });
  expect((await withdraw()).status).toBe(201);
  expect((await withdraw()).error?.code).toBe('payout_already_open');
  expect(await wallet()).toEqual({ availableBalance: 5_600, pendingBalance: 100_000 });
  await until(() => service.world.payoutBooks.payouts[0]?.status === 'completed');
  expect(await wallet()).toEqual({ availableBalance: 5_600, pendingBalance: 0 });
  expect(await read('/wallet/payouts')).toMatchObject([
    { status: 'completed', amount: 100_000, receivedAmount: 99_000 },
  ]);
  const entries = await read('/wallet/transactions?walletType=provider');
  expect(entries.map(({ amount }: { amount: number }) => amount)).toEqual([-100_000, NET]);
});
