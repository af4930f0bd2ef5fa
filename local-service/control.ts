import { z } from 'zod';

import { tellBoth } from './bookings';
import { notFound } from './routes';
import type { World } from './world';

/**
 * What happens to the next matching requests, so that a test can bring out every road:
 *
 * - `status`: answered with it, `code` and `message`; nothing is carried out. `error` adds members to the refusal.
 * - `data`: carried out, and the members given here stand in the answer's data in place of its own; with a `status`, they
 *   are the data.
 * - `delayMs`: carried out and answered, but late.
 * - `held`: the same, not before `release`.
 * - `lost`: carried out, and the answer breaks off at its start.
 * - `cut`: the same, and nothing is carried out.
 * - `repeated`: carried out, and the connection ends without a word. The phone's HTTP client, and a browser, then send the
 *   same once more by themselves, and the app hears what becomes of that.
 */
const NextSchema = z.object({
  method: z.string().transform((method) => method.toUpperCase()),
  /** With `:name` for any one segment: "/api/v1/bookings/:id". */
  path: z.string(),
  answer: z.strictObject({
    status: z.number().int().min(200).max(599).optional(),
    code: z.string().optional(),
    message: z.string().optional(),
    error: z.record(z.string(), z.unknown()).optional(),
    data: z.union([z.record(z.string(), z.unknown()), z.array(z.unknown())]).optional(),
    delayMs: z.number().min(0).optional(),
    held: z.boolean().optional(),
    lost: z.boolean().optional(),
    cut: z.boolean().optional(),
    repeated: z.boolean().optional(),
  }),
  times: z.number().int().min(1).default(1),
});

type NextRequests = z.infer<typeof NextSchema>;

const DecisionSchema = z.object({
  accountId: z.string(),
  decision: z.enum(['approve', 'return', 'reject']),
  reason: z.string().optional(),
  canReapply: z.boolean().optional(),
});

/** What a reviewer decides on the application of a future Service Provider. */
export const readDecision = (body: unknown) => DecisionSchema.parse(body);

const MembershipDecisionSchema = DecisionSchema.pick({ decision: true, reason: true }).extend({
  staffId: z.string(),
});

/** On somebody who joined a team. */
export const readMembershipDecision = (body: unknown) => MembershipDecisionSchema.parse(body);

const AreaDecisionSchema = z.object({
  accountId: z.string(),
  decision: z.enum(['approve', 'reject']),
  reason: z.string().optional(),
});

/** And on the request of one who wants to work elsewhere. */
export const readAreaDecision = (body: unknown) => AreaDecisionSchema.parse(body);

const ChangeSchema = z.object({
  id: z.string(),
  to: z.record(z.string(), z.unknown()),
  untold: z.boolean().default(false),
});

/**
 * Changes any record by its id, as only time or the back office can: a price, a passed time, a booking without a pin. The
 * people of a booking hear of it live, unless it is to be `untold`.
 */
export function changeRecord(world: World, body: unknown): void {
  const { id, to, untold } = ChangeSchema.parse(body);
  const { bookings, quotes, rescheduleRequests, changeOrders, disputes } = world;
  const { providers, memberships, repeats, areas } = world;
  const record =
    bookings.get(id) ??
    [quotes, rescheduleRequests, changeOrders, disputes, providers, memberships, repeats, areas]
      .flat()
      .find((one) => one.id === id);
  if (!record) throw notFound('Record');
  Object.assign(record, to);
  const booking = bookings.get('bookingId' in record ? record.bookingId : id);
  if (booking && !untold) tellBoth(world, booking);
}

const NoticeSchema = z.object({
  accountId: z.string(),
  type: z.string(),
  title: z.string(),
  body: z.string().default(''),
  data: z.record(z.string(), z.unknown()).optional(),
});

/** Tells somebody whatever the service may tell. */
export function sendNotice(world: World, notice: unknown): void {
  const { accountId, type, title, body, data } = NoticeSchema.parse(notice);
  world.notify(accountId, type, title, body, data);
}

interface SeenCall {
  method: string;
  path: string;
  query: Record<string, unknown>;
  body: unknown;
  /** The account that made the call, or null for a visitor. */
  accountId: string | null;
  at: string;
}

export class Control {
  calls: SeenCall[] = [];
  /** Decides on the calls that no instruction waits for. */
  otherwise: (method: string) => NextRequests['answer'] | null = () => null;
  private waiting: NextRequests[] = [];
  private held: (() => void)[] = [];

  /** Adds an instruction; the oldest that matches a request is used first. */
  next(instruction: unknown): void {
    this.waiting.push(NextSchema.parse(instruction));
  }

  hold = () => new Promise<void>((carryOn) => this.held.push(carryOn));

  release(): void {
    for (const carryOn of this.held.splice(0)) carryOn();
  }

  reset(): void {
    this.release();
    this.calls = [];
    this.waiting = [];
    this.otherwise = () => null;
  }

  take(method: string, path: string): NextRequests['answer'] | null {
    const index = this.waiting.findIndex(
      (item) => item.method === method && matches(item.path, path),
    );
    const found = this.waiting[index];
    if (!found) return this.otherwise(method);
    found.times -= 1;
    if (found.times === 0) this.waiting.splice(index, 1);
    return found.answer;
  }

  seen(method?: string, path?: string): SeenCall[] {
    return this.calls.filter(
      (call) =>
        (!method || call.method === method.toUpperCase()) && (!path || matches(path, call.path)),
    );
  }
}

function matches(pattern: string, path: string): boolean {
  const wanted = pattern.split('/');
  const given = path.split('/');
  return (
    wanted.length === given.length &&
    wanted.every((part, index) => part.startsWith(':') || part === given[index])
  );
}
