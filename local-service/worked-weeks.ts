import { SEEDED_ACCOUNTS } from './accounts';
import { type BookingRecord, fullName } from './bookings';
import { servicesOf } from './catalogue';
import { idOf } from './ids';
import { DAY_MS, manilaDay, manilaTime } from './manila';
import { enter, seedPayments, walletOf } from './wallet';
import type { World } from './world';

const TRANSFER_FEE = 1_000;

// How many days ago, the service, its price in centavos and who booked it; the latest first.
const JOBS: readonly [daysAgo: number, slug: string, total: number, customer: string][] = [
  [1, 'aircon-clean-split', 120_000, 'Ana Dela Cruz'],
  [1, 'aircon-repair', 245_000, 'Jun Abella'],
  [2, 'aircon-clean-window', 85_000, 'Rosario Tan'],
  [3, 'aircon-clean-split', 240_000, 'Benjie Ocampo'],
  [4, 'fan-motor-repair', 45_000, 'Rosario Tan'],
  [5, 'aircon-install', 380_000, 'Maria Concepcion Villaflor-Mendiola'],
  [8, 'aircon-clean-window', 170_000, 'Jun Abella'],
  [10, 'aircon-repair', 195_000, 'Ana Dela Cruz'],
];
const HOMES: Readonly<Record<string, readonly [street: string, barangay: string]>> = {
  'Ana Dela Cruz': ['14 Salinas Drive', 'Lahug'],
  'Jun Abella': ['7 Wilson Street', 'Apas'],
  'Rosario Tan': ['31 Paseo Saturnino', 'Banilad'],
  'Benjie Ocampo': ['5 Juana Osmeña Street', 'Kamputhaw'],
  'Maria Concepcion Villaflor-Mendiola': ['22 Escario Street', 'Kamputhaw'],
};
const WITHDRAWN = 300_000;
const WITHDRAWN_DAYS_AGO = 3;

/** What the seeded Service Provider did and earned of late, and one withdrawal that has arrived. */
export function seedWorkedWeeks(world: World): void {
  const { id: accountId } = SEEDED_ACCOUNTS.provider;
  const like = world.bookings.get(idOf('booking', 'aircon'));
  if (like?.providerUserId !== accountId) return;
  const services = servicesOf(world.catalogue);
  const jobs = JOBS.flatMap(([daysAgo, slug, total, name], number): BookingRecord[] => {
    const service = services.find((item) => item.slug === slug);
    if (!service) return [];
    const customer = customerNamed(world, name);
    const [street, barangay] = HOMES[name] ?? [];
    const day = manilaDay(-daysAgo);
    const isLate = number % 2 === 0;
    const start = isLate ? 14 : 9;
    const window = isLate ? 'afternoon' : 'morning';
    return [
      {
        ...like,
        id: idOf('worked', String(number)),
        status: 'paid_out',
        escrowStatus: 'released',
        customerId: customer.id,
        customerName: fullName(customer),
        categoryId: service.categoryId,
        categoryName: service.categoryName,
        subcategoryId: service.id,
        serviceName: service.name,
        description: '',
        address: `${street}, ${barangay}, Cebu City`,
        barangay,
        intakeAnswers: null,
        totalAmount: total,
        servicePrice: total,
        createdAt: manilaTime(manilaDay(-daysAgo - 1), 10),
        preferredDate: day,
        preferredWindow: window,
        scheduledAt: manilaTime(day, start),
        scheduledWindow: window,
        completedAt: manilaTime(day, start + 2),
        confirmedAt: manilaTime(day, start + 3),
      },
    ];
  });
  for (const job of jobs) world.bookings.set(job.id, job);
  seedPayments(world, jobs);
  seedWithdrawal(world, accountId);
}

function customerNamed(world: World, name: string) {
  const id = idOf('regular', name);
  const [lastName, ...firstNames] = name.split(' ').reverse();
  return (
    world.accounts.get(id) ??
    world.addAccount({ id, firstName: firstNames.reverse().join(' '), lastName })
  );
}

function seedWithdrawal(world: World, accountId: string): void {
  const createdAt = new Date(Date.now() - WITHDRAWN_DAYS_AGO * DAY_MS).toISOString();
  const wallet = walletOf(world, accountId, 'provider');
  enter(wallet, { type: 'withdrawal', amount: -WITHDRAWN, description: 'Withdrawal via gcash' });
  Object.assign(wallet.entries[0] ?? {}, { createdAt });
  wallet.entries.sort((one, other) => other.createdAt.localeCompare(one.createdAt));
  world.payoutBooks.payouts.push({
    id: idOf('payout', 'earlier'),
    accountId,
    status: 'completed',
    method: 'gcash',
    destinationAccount: '09171234567',
    amount: WITHDRAWN,
    transferFee: TRANSFER_FEE,
    receivedAmount: WITHDRAWN - TRANSFER_FEE,
    createdAt,
    completedAt: createdAt,
    transferReference: 'TR-5D20A7C1',
  });
}
