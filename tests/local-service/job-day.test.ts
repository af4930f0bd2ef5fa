import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import type { BookingRecord } from '@/local-service/bookings';
import { idOf } from '@/local-service/ids';
import { manilaDay } from '@/local-service/manila';
import { walletOf } from '@/local-service/wallet';

import { localService } from './client';

const service = localService({ jobStepMs: 20 });
const { customer, provider, staff, both } = SEEDED_ACCOUNTS;
const ID = idOf('booking', 'aircon');
const JOB = `/bookings/${ID}`;
const HOUR_MS = 60 * 60_000;
const inHours = (hours: number) => new Date(Date.now() + hours * HOUR_MS).toISOString();

const tokens = { customer: '', provider: '', staff: '' };
type Side = keyof typeof tokens;
beforeAll(async () => {
  for (const side of ['customer', 'provider', 'staff'] as const)
    tokens[side] = (await service.signIn(SEEDED_ACCOUNTS[side])).accessToken;
});
beforeEach(() => {
  const { world } = service;
  Object.assign(job(), { status: 'paid', escrowStatus: 'held', totalAmount: 120_000 });
  Object.assign(job(), { performerStaffId: null, performerUserId: null });
  world.notices.length = 0;
  world.disputes.length = 0;
  world.rescheduleRequests.length = 0;
  world.changeOrders.length = 0;
  world.jobWork.clear();
  world.wallets.clear();
});

const job = () => service.world.bookings.get(ID) as BookingRecord;
const as = (side: Side, method: string, path: string, body?: object) =>
  service.call(method, path, { token: tokens[side], body });
const toldTo = (accountId: string) =>
  service.world.notices.filter((one) => one.accountId === accountId).map(({ type }) => type);

it.each(['customer', 'provider'] as const)(
  'opens a case when the %s stops a job, and shares out the money that was held',
  async (side) => {
    job().status = 'in_progress';
    await as(side, 'POST', `${JOB}/stop-after-arrival`, { reason: 'The wall is wet.' });
    const { data } = await as('provider', 'GET', `/disputes/my?bookingId=${ID}`);
    expect([data[0].description, data[0].providerResponse]).toContain('The wall is wet.');
    // The customer has reported nothing when somebody else stopped it.
    const own = await as('customer', 'GET', `/disputes/my?bookingId=${ID}`);
    expect(own.data).toHaveLength(side === 'customer' ? 1 : 0);
    expect(toldTo(side === 'customer' ? provider.id : customer.id)).toEqual(['dispute_update']);

    const decision = { disputeId: data[0].id, status: 'resolved', refundAmount: 30_000 };
    await service.control('dispute', decision);
    expect(job().escrowStatus).toBe('partially_refunded');
    const week = (await as('provider', 'GET', '/wallet/weekly-statement')).data;
    expect([week.totalGrossCentavos, week.totalFeeCentavos]).toEqual([90_000, 10_800]);
  },
);

describe('a step that is refused leaves nothing behind:', () => {
  it('the notes of who finishes a job that isn’t in progress, or is finished already', async () => {
    const finish = (completionNotes: string) =>
      as('provider', 'PATCH', `${JOB}/status`, {
        status: 'completed_by_provider',
        completionNotes,
      });
    const notes = async () =>
      (await as('provider', 'GET', `${JOB}/proof-summary`)).data.booking.completionNotes;
    expect((await finish('Too early')).status).toBe(409);
    expect(await notes()).toBeNull();
    job().status = 'in_progress';
    await finish('The first');
    expect((await finish('The second')).status).toBe(409);
    expect(await notes()).toBe('The first');
  });

  it('an extra charge on a finished job', async () => {
    job().status = 'completed_by_provider';
    const charge = { description: 'A drain hose', additionalAmount: 25_000 };
    const answer = await as('provider', 'POST', `${JOB}/change-orders`, charge);
    expect(answer.error?.code).toBe('CHANGE_ORDER_JOB_NOT_IN_PROGRESS');
    expect(service.world.changeOrders).toEqual([]);
    expect(toldTo(customer.id)).toEqual([]);
  });

  it('the yes to an offered job that the customer has cancelled', async () => {
    const { bookings, offers } = service.world;
    const { providerId } = job();
    const offered: BookingRecord = { ...job(), id: 'new', providerId: null, providerUserId: null };
    bookings.set(offered.id, offered);
    const endsAt = Date.now() + HOUR_MS;
    offers.push({ id: 'offer', bookingId: offered.id, providerId: providerId ?? '', endsAt });
    await as('customer', 'PATCH', '/bookings/new/status', { status: 'cancelled_by_customer' });
    const answer = await as('provider', 'POST', '/bookings/offers/offer/accept');
    expect(answer.error?.code).toBe('OFFER_CLOSED');
    expect(offered.providerId).toBeNull();
  });
});

describe('a paid job of ₱1,200 that is cancelled', () => {
  const movedTo = (side: 'customer' | 'provider') =>
    walletOf(service.world, SEEDED_ACCOUNTS[side].id, side)
      .entries.filter(({ bookingId }) => bookingId === ID)
      .map(({ amount }) => amount);

  it.each([
    ['a day before', { scheduledAt: inHours(25) }, 120_000],
    ['2 hours before', { scheduledAt: inHours(2.1) }, 120_000],
    ['1 to 2 hours before', { scheduledAt: inHours(1.9) }, 108_000],
    ['in the last hour', { scheduledAt: inHours(0.9) }, 96_000],
    ['in the last half hour', { scheduledAt: inHours(0.4) }, 84_000],
    ['after its time', { scheduledAt: inHours(-1) }, 84_000],
    [
      'before anybody sets out at once',
      { scheduledAt: inHours(-1), scheduledWindow: 'asap' },
      120_000,
    ],
    [
      'while somebody comes at once',
      { scheduledAt: inHours(-1), scheduledWindow: 'asap', status: 'provider_en_route' },
      84_000,
    ],
    ['at the door', { scheduledAt: inHours(25), status: 'provider_arrived' }, 60_000],
  ] as const)('by the customer %s gives back their part', async (_, state, back) => {
    Object.assign(job(), state);
    await as('customer', 'PATCH', `${JOB}/status`, { status: 'cancelled_by_customer' });
    expect(movedTo('customer')).toEqual([back]);
    expect(movedTo('provider')).toEqual(back === 120_000 ? [] : [120_000 - back]);
    expect(job().escrowStatus).toBe(back === 120_000 ? 'refunded' : 'partially_refunded');
  });

  it('by the Service Provider at the last moment gives back all of it', async () => {
    job().scheduledAt = inHours(0.1);
    await as('provider', 'PATCH', `${JOB}/status`, { status: 'cancelled_by_provider' });
    expect([movedTo('customer'), movedTo('provider')]).toEqual([[120_000], []]);
  });
});

it('takes no report of a problem once the job was confirmed', async () => {
  job().status = 'completed_by_provider';
  await as('customer', 'PATCH', `${JOB}/status`, { status: 'confirmed' });
  const report = { bookingId: ID, type: 'damage', description: 'The floor is wet.' };
  expect((await as('customer', 'POST', '/disputes', report)).status).toBe(409);
  const { disputeDeadlineAt } = (await as('customer', 'GET', JOB)).data;
  expect(Date.parse(disputeDeadlineAt)).toBeLessThanOrEqual(Date.now());
});

describe('a proposed time', () => {
  const propose = async (side: Side, hours: number): Promise<string> => {
    const body = { proposedScheduledAt: inHours(hours) };
    return (await as(side, 'POST', `${JOB}/reschedule-requests`, body)).data.id;
  };
  const accept = (id: string) =>
    as('customer', 'POST', `/reschedule-requests/${id}/respond`, { decision: 'accepted' });

  it('moves the job, and each side hears of what the other does', async () => {
    const id = await propose('provider', 30);
    expect(toldTo(customer.id)).toEqual(['reschedule_requested']);
    expect((await accept(id)).status).toBe(200);
    expect(toldTo(provider.id)).toEqual(['reschedule_accepted']);
    expect(Date.parse(job().scheduledAt ?? '')).toBeGreaterThan(Date.now() + 29 * HOUR_MS);
  });

  it.each([
    ['has passed', (id: string) => ({ id, to: { proposedScheduledAt: inHours(-1) } })],
    ['was for a cancelled job', () => ({ id: ID, to: { status: 'cancelled_by_customer' } })],
  ])('is refused when it %s', async (_, change) => {
    const id = await propose('provider', 30);
    const before = job().scheduledAt;
    await service.control('change', change(id));
    expect((await accept(id)).status).toBe(409);
    expect(job().scheduledAt).toBe(before);
  });

  it('gives way to a newer one', async () => {
    const older = await propose('provider', 30);
    const newer = await propose('provider', 50);
    expect((await accept(older)).status).toBe(409);
    expect((await accept(newer)).status).toBe(200);
  });
});

it.each([
  ['an exact time', null, '08:30'],
  ['as soon as possible', 'asap', '08:30'],
  ['an agreed window', 'morning', '12:30'],
] as const)('gives 30 minutes from %s on until a no-show', async (_, scheduledWindow, from) => {
  // Yesterday, when the tokens were valid too.
  const at = (time: string) => Date.parse(`${manilaDay(-1)}T${time}:00+08:00`);
  const start = at('08:00');
  const [early, late] = [at(from) - 1, at(from)];
  Object.assign(job(), { scheduledAt: new Date(start).toISOString(), scheduledWindow });
  const report = () => as('customer', 'POST', `${JOB}/report-no-show`, {});
  const clock = jest.spyOn(Date, 'now').mockReturnValue(early);
  expect((await report()).error?.code).toBe('NO_SHOW_TOO_EARLY');
  clock.mockReturnValue(late);
  expect((await report()).status).toBe(200);
  clock.mockRestore();
  expect(toldTo(provider.id)).toEqual(['booking_cancelled']);
});

describe('a team', () => {
  const assign = (side: Side, staffId: string | null) =>
    as(side, 'POST', `/providers${JOB}/assign-staff`, { staffId });
  const member = () => service.world.memberships[0]!;

  it('gets its jobs from the Service Provider alone, once it was approved', async () => {
    expect((await assign('customer', member().id)).status).toBe(404);
    member().status = 'pending_review';
    expect((await assign('provider', member().id)).status).toBe(409);
    await service.control('staff', { staffId: member().id, decision: 'approve' });
    expect((await assign('provider', member().id)).status).toBe(200);
    expect((await assign('staff', null)).status).toBe(404);
    expect(job().performerUserId).toBe(staff.id);
  });

  it('hears when a job goes to somebody else, is cancelled or has extra work', async () => {
    await assign('provider', member().id);
    await as('provider', 'POST', `${JOB}/change-orders`, {
      description: 'A drain hose',
      additionalAmount: 25_000,
    });
    await assign('provider', null);
    await assign('provider', member().id);
    await as('customer', 'PATCH', `${JOB}/status`, { status: 'cancelled_by_customer' });
    expect(toldTo(staff.id).reverse()).toEqual([
      'team_job_assigned',
      'change_order_created',
      'team_job_taken',
      'team_job_assigned',
      'booking_cancelled',
    ]);
  });

  it('ticks the work record, and the customer doesn’t', async () => {
    job().status = 'in_progress';
    const { data } = await as('provider', 'GET', `/jobs/${ID}/checklist`);
    const item = `/jobs/${ID}/checklist/items/${data.sections[0].items[0].id}`;
    expect((await as('customer', 'PATCH', item, { completed: true })).status).toBe(404);
    expect((await as('provider', 'PATCH', item, { completed: true })).status).toBe(200);
  });
});

it('leaves the jobs of people to them, while made-up Service Providers do theirs', async () => {
  const { bookings, providers } = service.world;
  const jobOf = (userId: string): BookingRecord => {
    const id = idOf('job of', userId);
    const copy: BookingRecord = { ...job(), id, providerUserId: userId, steppedAt: 1 };
    bookings.set(id, copy);
    return copy;
  };
  const byHand = jobOf(both.id);
  const byItself = jobOf(providers.find(({ isMadeUp }) => isMadeUp)?.userId ?? '');
  while (byItself.status === 'paid') await new Promise((resolve) => setTimeout(resolve, 10));
  expect(byHand.status).toBe('paid');
});
