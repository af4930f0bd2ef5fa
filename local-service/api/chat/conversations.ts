import { z } from 'zod';

import {
  type ConversationRecord,
  markRead,
  replyToFirst,
  say,
  shownMessage,
  shownThread,
  threadOf,
  unreadOf,
} from '../../conversations';
import { attachMedia, itemOf } from '../../media';
import { REQUEST_LIMITS } from '../../request-limits';
import { type Call, notFound, pageOf, Refusal, type Routes } from '../../routes';

const { voiceMaxSeconds } = REQUEST_LIMITS.jobMedia;

const mine = (call: Call) => {
  const { id } = call.account();
  return [...call.world.conversations.values()].filter((thread) => thread.members.includes(id));
};

function threadNamed(call: Call): ConversationRecord {
  const thread = mine(call).find((item) => item.id === call.params.id);
  if (!thread) throw new Refusal(404, 'THREAD_NOT_FOUND', 'This chat is not there any more.');
  return thread;
}

/** The file of a photo or a voice note has to be of that kind, and uploaded for this conversation. */
function checkFile(
  call: Call,
  thread: ConversationRecord,
  mediaId: string | undefined,
  messageType: 'image' | 'voice',
): void {
  const file = call.world.media.get(mediaId ?? '');
  const kind = messageType === 'image' ? 'photo' : 'voice';
  if (file?.kind !== kind || file.conversationId !== thread.id) {
    throw new Refusal(422, 'MEDIA_INVALID', 'This file cannot be used in this chat.');
  }
  if ((file.durationMs ?? 0) > (voiceMaxSeconds + 1) * 1000)
    throw new Refusal(422, 'VOICE_TOO_LONG', 'This voice note is too long.');
}

export const conversationRoutes: Routes = {
  'GET /conversations/unread/count': (call) => {
    const { id } = call.account();
    return {
      data: { unreadCount: mine(call).reduce((sum, thread) => sum + unreadOf(thread, id), 0) },
    };
  },

  'POST /conversations': (call) => {
    const { world } = call;
    const { id } = call.account();
    const asked = call.read(
      z.object({ bookingId: z.string(), providerUserId: z.string().optional() }),
    );
    const booking = world.bookings.get(asked.bookingId);
    if (!booking) throw notFound('Booking');
    const invited = booking.invited.flatMap(({ providerId }) =>
      world.providers
        .filter((provider) => provider.id === providerId)
        .map((provider) => provider.userId),
    );
    const known = [...world.conversations.values()]
      .filter((thread) => thread.bookingId === booking.id)
      .map((thread) => thread.providerUserId);
    const partners = new Set([
      ...invited,
      ...known,
      ...(booking.providerUserId ? [booking.providerUserId] : []),
    ]);
    if (id !== booking.customerId) {
      if (!partners.has(id)) throw notFound('Booking');
      return { data: shownThread(world, threadOf(world, booking, id), id) };
    }
    const threads = mine(call).filter((thread) => thread.bookingId === booking.id);
    const wanted = asked.providerUserId ?? booking.providerUserId ?? threads[0]?.providerUserId;
    if (!asked.providerUserId && !booking.providerUserId && threads.length > 1) {
      throw new Refusal(409, 'CHOOSE_THREAD', 'Choose whom you want to write to.');
    }
    if (!wanted || !partners.has(wanted))
      throw new Refusal(404, 'THREAD_NOT_FOUND', 'There is nobody to write to yet.');
    return { data: shownThread(world, threadOf(world, booking, wanted), id) };
  },

  'GET /conversations': (call) => {
    const { id } = call.account();
    const { bookingId } = call.query;
    const shown = mine(call)
      .filter((thread) => !bookingId || thread.bookingId === bookingId)
      .flatMap((thread) => shownThread(call.world, thread, id) ?? [])
      .sort((a, b) => b.updatedAt.localeCompare(a.updatedAt));
    const { items, meta } = pageOf(shown, call.query);
    return { data: { items, meta } };
  },

  'GET /conversations/:id': (call) => ({
    data: shownThread(call.world, threadNamed(call), call.account().id),
  }),

  'GET /conversations/:id/messages': (call) => {
    const thread = threadNamed(call);
    const { id: viewerId } = call.account();
    const { before, after } = call.query;
    const limit = Math.min(100, Number(call.query.limit) || 30);
    const at = (id: string) => thread.messages.findIndex((message) => message.id === id);
    const newer = after ? thread.messages.slice(at(after) + 1) : null;
    const older = before ? thread.messages.slice(0, Math.max(0, at(before))) : thread.messages;
    const page = newer ? newer.slice(0, limit) : older.slice(-limit);
    const hasMore = (newer ?? older).length > page.length;
    return {
      data: page.map((message) => shownMessage(message, viewerId)),
      meta: {
        hasMore,
        nextBefore: hasMore && !newer ? page[0]?.id : null,
        conversation: shownThread(call.world, thread, viewerId),
      },
    };
  },

  'POST /conversations/:id/messages': (call) => {
    const { world } = call;
    const { id: senderId } = call.account();
    const thread = threadNamed(call);
    const { mediaId, ...message } = call.read(
      z.object({
        messageType: z.enum(['text', 'image', 'voice']),
        content: z.string().max(2000),
        mediaId: z.string().optional(),
        clientMessageId: z.string().optional(),
      }),
    );
    const known = thread.messages.find(
      (item) =>
        item.senderId === senderId &&
        item.clientMessageId &&
        item.clientMessageId === message.clientMessageId,
    );
    if (known && known.content !== message.content) {
      throw new Refusal(409, 'CLIENT_MESSAGE_ID_REUSED', 'This message was sent before.');
    }
    if (known) return { data: known };
    if (shownThread(world, thread, senderId)?.state === 'read_only') {
      throw new Refusal(409, 'THREAD_READ_ONLY', 'This chat is closed.');
    }
    if (message.messageType !== 'text') checkFile(call, thread, mediaId, message.messageType);
    const [file] = mediaId ? attachMedia(world, senderId, [mediaId]) : [];
    const media = file && itemOf(file);
    const stored = say(world, thread, { ...message, senderId, ...(media ? { media } : {}) });
    replyToFirst(world, thread);
    return { status: 201, data: stored };
  },

  'POST /conversations/:id/read': (call) => {
    markRead(call.world, threadNamed(call).id, call.account().id);
    return { data: null };
  },

  'POST /conversations/messages/:id/report': (call) => {
    call.read(z.object({ reason: z.enum(['spam', 'harassment', 'scam_or_off_platform']) }));
    const known = mine(call).some((thread) =>
      thread.messages.some((message) => message.id === call.params.id),
    );
    if (!known) throw notFound('Message');
    return { data: { reported: true } };
  },
};
