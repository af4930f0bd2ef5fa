import type { Routes } from '../routes';
import { accountRoutes } from './account';
import { configRoutes } from './config';
import { conversationRoutes } from './conversations';
import { notificationRoutes } from './notifications';
import { requestRoutes } from './requests';
import { signInRoutes } from './sign-in';

/** Every call that the service answers, by area. */
export const apiRoutes: Routes = {
  ...signInRoutes,
  ...accountRoutes,
  ...configRoutes,
  ...requestRoutes,
  ...notificationRoutes,
  ...conversationRoutes,
};
