import type { Routes } from '../routes';
import { accountRoutes } from './account';
import { addressRoutes } from './addresses';
import { areaRoutes } from './areas';
import { bookingRoutes } from './bookings';
import { catalogueRoutes } from './catalogue';
import { configRoutes } from './config';
import { conversationRoutes } from './conversations';
import { extraWorkRoutes } from './extra-work';
import { leadRoutes } from './leads';
import { mediaRoutes } from './media';
import { notificationRoutes } from './notifications';
import { paymentRoutes } from './payments';
import { pictureRoutes } from './pictures';
import { providerSelfRoutes } from './provider-self';
import { providerRoutes } from './providers';
import { quoteRoutes } from './quotes';
import { requestRoutes } from './requests';
import { signInRoutes } from './sign-in';
import { socialSignInRoutes } from './social-sign-in';
import { waitingListRoutes } from './waiting-list';

/** Every call that the service answers, by area. */
export const apiRoutes: Routes = {
  ...signInRoutes,
  ...socialSignInRoutes,
  ...accountRoutes,
  ...configRoutes,
  ...catalogueRoutes,
  ...areaRoutes,
  ...addressRoutes,
  ...waitingListRoutes,
  ...requestRoutes,
  ...quoteRoutes,
  ...leadRoutes,
  ...bookingRoutes,
  ...paymentRoutes,
  ...mediaRoutes,
  ...extraWorkRoutes,
  ...providerSelfRoutes,
  ...providerRoutes,
  ...pictureRoutes,
  ...notificationRoutes,
  ...conversationRoutes,
};
