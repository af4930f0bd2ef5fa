import type { Routes } from '../routes';
import { accountRoutes } from './account';
import { addressRoutes } from './addresses';
import { areaRoutes } from './areas';
import { bookingRoutes } from './bookings';
import { catalogueRoutes } from './catalogue';
import { configRoutes } from './config';
import { conversationRoutes } from './conversations';
import { extraWorkRoutes } from './extra-work';
import { joiningRoutes } from './joining';
import { leadRoutes } from './leads';
import { mediaRoutes } from './media';
import { notificationRoutes } from './notifications';
import { passwordRoutes } from './passwords';
import { paymentRoutes } from './payments';
import { pictureRoutes } from './pictures';
import { providerCalendarRoutes } from './provider-calendar';
import { providerProofRoutes } from './provider-proofs';
import { providerQuoteRoutes } from './provider-quotes';
import { providerSelfRoutes } from './provider-self';
import { providerRoutes } from './providers';
import { quoteRoutes } from './quotes';
import { requestRoutes } from './requests';
import { sessionRoutes } from './session';
import { signInRoutes } from './sign-in';
import { socialSignInRoutes } from './social-sign-in';
import { waitingListRoutes } from './waiting-list';

/** Every call that the service answers, by area. */
export const apiRoutes: Routes = {
  ...signInRoutes,
  ...passwordRoutes,
  ...sessionRoutes,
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
  ...providerQuoteRoutes,
  ...bookingRoutes,
  ...paymentRoutes,
  ...mediaRoutes,
  ...extraWorkRoutes,
  ...providerSelfRoutes,
  ...providerCalendarRoutes,
  ...providerProofRoutes,
  ...joiningRoutes,
  ...providerRoutes,
  ...pictureRoutes,
  ...notificationRoutes,
  ...conversationRoutes,
};
