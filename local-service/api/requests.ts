import type { Routes } from '../routes';

export const requestRoutes: Routes = {
  'GET /bookings/requests/summary': (call) => {
    call.account();
    return { data: { awaitingDecisionCount: 0 } };
  },

  'GET /providers/me/job-requests/summary': (call) => {
    call.account();
    return { data: { openCount: 0, unseenCount: 0, quotesWaitingCount: 0, isAvailable: true } };
  },
};
