import type { IncomingHttpHeaders } from 'node:http';
import type { z } from 'zod';

import type { Account, World } from './world';

/** A refusal, answered as the envelope's `error`. `more` holds what single refusals add, such as `remainingAttempts`. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly code: string | null,
    message: string,
    readonly more: Record<string, unknown> = {},
  ) {
    super(message);
  }
}

/** The record is not there, or not for this person: both read the same from outside. */
export const notFound = (what: string) => new Refusal(404, 'not_found', `${what} not found.`);

/** Takes one item out of a list, or says that it isn't there. */
export function removeFrom<T extends { id: string }>(
  list: T[],
  id: string | undefined,
  what: string,
) {
  const index = list.findIndex((item) => item.id === id);
  if (index === -1) throw notFound(what);
  list.splice(index, 1);
  return { data: null };
}

export interface Call {
  world: World;
  params: Record<string, string>;
  query: Record<string, string | undefined>;
  headers: IncomingHttpHeaders;
  body: unknown;
  /** Where the service is reached, for addresses in its answers. */
  origin: string;
  /** The body as the schema says, or a 400 that names the field. */
  read<T>(schema: z.ZodType<T>): T;
  /** The signed-in account, or a 401. */
  account(): Account;
  /** The signed-in account, or null for a visitor. */
  visitor(): Account | null;
}

export interface Answer {
  status?: number;
  data?: unknown;
  meta?: Record<string, unknown>;
  pagination?: Record<string, unknown>;
  summary?: unknown;
  aggregate?: unknown;
  warning?: unknown;
  /** The whole body, for the calls that are answered without the envelope. */
  bare?: unknown;
  /** Bytes in place of JSON. */
  file?: { bytes: Buffer; type: string };
  redirect?: string;
}

/** "POST /auth/send-otp" and what answers it; paths stand below /api/v1. */
export type Routes = Record<string, (call: Call) => Answer | Promise<Answer>>;

/** One page of a list, with the numbers that `meta` carries. */
export function pageOf<T>(items: readonly T[], query: Call['query'], standardSize = 20) {
  const whole = (text: string | undefined, standard: number) => {
    const value = Number(text);
    return Number.isInteger(value) && value > 0 ? value : standard;
  };
  const page = whole(query.page, 1);
  const pageSize = Math.min(100, whole(query.pageSize ?? query.limit, standardSize));
  const total = items.length;
  return {
    items: items.slice((page - 1) * pageSize, page * pageSize),
    meta: {
      total,
      page,
      pageSize,
      totalPages: Math.ceil(total / pageSize),
      hasMore: page * pageSize < total,
    },
  };
}

/** The same as the whole answer of a call. */
export function paged(items: readonly unknown[], { query }: Call): Answer {
  const { items: data, meta: pagination } = pageOf(items, query);
  return { data, pagination };
}
