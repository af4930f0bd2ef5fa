import { z } from 'zod';

import { type Call, notFound, pageOf, Refusal, type Routes } from '../routes';
import {
  canBeRated,
  casesOf,
  finish,
  isFinished,
  reply,
  shownCase,
  type SupportCase,
  takesReplies,
} from '../support';

function caseNamed({ world, params, account }: Call): SupportCase {
  const known = world.supportCases.get(params.id ?? '');
  if (known?.accountId !== account().id) throw notFound('Support request');
  return known;
}

export const supportCaseRoutes: Routes = {
  'GET /support-tickets/mine': ({ world, query, account }) => {
    const { items, meta } = pageOf(casesOf(world, account().id), query);
    return {
      data: items.map((known) => shownCase(known, false)),
      meta: { total: meta.total, page: meta.page, limit: meta.pageSize },
    };
  },

  'GET /support-tickets/mine/:id': (call) => ({ data: shownCase(caseNamed(call), true) }),

  'POST /support-tickets/:id/messages': (call) => {
    const known = caseNamed(call);
    const { message, requestId } = call.read(
      z.object({ message: z.string().trim().min(1).max(5000), requestId: z.string().optional() }),
    );
    const isRepeated = requestId && known.requestIds.includes(requestId);
    if (!isRepeated && !takesReplies(known))
      throw new Refusal(409, 'case_closed', 'This case takes no replies any more.');
    reply(known, call.account(), message, requestId);
    return { status: 201, data: { id: known.messages.at(-1)?.id } };
  },

  'POST /support-tickets/:id/rating': (call) => {
    const known = caseNamed(call);
    call.read(
      z.object({ score: z.number().int().min(1).max(5), comment: z.string().max(500).optional() }),
    );
    if (!canBeRated(known)) throw new Refusal(409, 'not_ratable', 'This case is rated already.');
    known.isRated = true;
    return { data: null };
  },

  'POST /support/chat/:id/close': (call) => {
    const known = caseNamed(call);
    if (isFinished(known)) throw new Refusal(409, 'case_closed', 'This chat is closed already.');
    finish(known, 'closed', 'You closed this chat.');
    return { data: null };
  },
};
