import type { Routes } from '../routes';

export const conversationRoutes: Routes = {
  'GET /conversations/unread/count': (call) => {
    call.account();
    return { data: { unreadCount: 0 } };
  },
};
