import { pageOf, type Routes } from '../routes';

/** Company workspaces. Nobody here has one. */
export const businessRoutes: Routes = {
  'GET /business': (call) => {
    call.account();
    const { items, meta } = pageOf([], call.query);
    return { data: items, pagination: meta };
  },
};
