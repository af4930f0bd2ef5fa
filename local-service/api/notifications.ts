import { z } from 'zod';

import { notFound, pageOf, type Routes } from '../routes';

export const notificationRoutes: Routes = {
  'GET /notifications': (call) => {
    const { id } = call.account();
    const mine = call.world.notices.filter((notice) => notice.accountId === id);
    const { items, meta } = pageOf(mine, call.query);
    const unread = mine.filter((notice) => !notice.isRead).length;
    return { data: items.map(({ accountId: _, ...notice }) => notice), meta: { ...meta, unread } };
  },

  'POST /notifications/:id/read': (call) => {
    const { id } = call.account();
    const notice = call.world.notices.find(
      (item) => item.id === call.params.id && item.accountId === id,
    );
    if (!notice) throw notFound('notification');
    notice.isRead = true;
    return { data: { id: notice.id, isRead: true } };
  },

  'POST /notifications/read-all': (call) => {
    const { id } = call.account();
    const unread = call.world.notices.filter((notice) => notice.accountId === id && !notice.isRead);
    for (const notice of unread) notice.isRead = true;
    return { data: { markedRead: unread.length } };
  },

  'POST /notifications/push-token': (call) => {
    const { token } = call.read(z.object({ token: z.string().min(1), platform: z.string() }));
    call.world.pushTokens.set(token, call.account().id);
    return { data: { registered: true } };
  },

  'POST /notifications/push-token/unregister': (call) => {
    call.account();
    call.world.pushTokens.delete(call.read(z.object({ token: z.string() })).token);
    return { data: { registered: false } };
  },
};
