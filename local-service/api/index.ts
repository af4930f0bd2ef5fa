import type { Routes } from '../routes';
import { accountRoutes } from './account';
import { addressRoutes } from './places/addresses';
import { areaRoutes } from './places/areas';
import { assistantRoutes } from './assistant';
import { businessRoutes } from './business';
import { bookingRoutes } from './bookings/bookings';
import { callRoutes } from './chat/calls';
import { catalogueRoutes } from './catalogue/catalogue';
import { clientRoutes } from './provider-profile/clients';
import { configRoutes } from './config';
import { conversationRoutes } from './chat/conversations';
import { disputeRoutes } from './bookings/disputes';
import { extraWorkRoutes } from './bookings/extra-work';
import { jobDayRoutes } from './bookings/job-day';
import { feedbackRoutes } from './feedback';
import { applicationRoutes } from './onboarding/application';
import { joiningRoutes } from './onboarding/joining';
import { leadRoutes } from './leads';
import { mediaRoutes } from './media/media';
import { notificationRoutes } from './notifications';
import { jobChecklistRoutes } from './jobs/job-checklist';
import { offerRoutes } from './jobs/offers';
import { passwordRoutes } from './sign-in/passwords';
import { paymentRoutes } from './payments';
import { payoutAccountRoutes } from './payout-accounts';
import { payoutRoutes } from './payouts';
import { pictureRoutes } from './media/pictures';
import { privacyRoutes } from './privacy';
import { programmeRoutes } from './programmes';
import { projectRoutes } from './projects';
import { providerCalendarRoutes } from './jobs/provider-calendar';
import { providerProofRoutes } from './provider-profile/provider-proofs';
import { providerQuoteRoutes } from './quotes/provider-quotes';
import { providerSelfRoutes } from './provider-profile/provider-self';
import { providerStandingRoutes } from './provider-profile/provider-standing';
import { providerRoutes } from './catalogue/providers';
import { quoteRoutes } from './quotes/quotes';
import { quoteTemplateRoutes } from './provider-profile/quote-templates';
import { repeatRoutes } from './repeats';
import { requestRoutes } from './requests';
import { sessionRoutes } from './sign-in/session';
import { signInRoutes } from './sign-in/sign-in';
import { socialSignInRoutes } from './sign-in/social-sign-in';
import { supportCaseRoutes } from './support';
import { teamRoutes } from './jobs/team';
import { thanksRoutes } from './bookings/thanks';
import { waitingListRoutes } from './waiting-list';
import { workRecordRoutes } from './bookings/work-record';

/** Every call that the service answers, by area. */
export const apiRoutes: Routes = {
  ...signInRoutes,
  ...passwordRoutes,
  ...sessionRoutes,
  ...socialSignInRoutes,
  ...accountRoutes,
  ...businessRoutes,
  ...configRoutes,
  ...catalogueRoutes,
  ...areaRoutes,
  ...addressRoutes,
  ...waitingListRoutes,
  ...requestRoutes,
  ...quoteRoutes,
  ...leadRoutes,
  ...providerQuoteRoutes,
  ...quoteTemplateRoutes,
  ...clientRoutes,
  ...bookingRoutes,
  ...offerRoutes,
  ...jobChecklistRoutes,
  ...teamRoutes,
  ...paymentRoutes,
  ...payoutRoutes,
  ...payoutAccountRoutes,
  ...mediaRoutes,
  ...extraWorkRoutes,
  ...disputeRoutes,
  ...workRecordRoutes,
  ...jobDayRoutes,
  ...thanksRoutes,
  ...providerSelfRoutes,
  ...providerStandingRoutes,
  ...providerCalendarRoutes,
  ...providerProofRoutes,
  ...joiningRoutes,
  ...applicationRoutes,
  ...providerRoutes,
  ...pictureRoutes,
  ...notificationRoutes,
  ...conversationRoutes,
  ...callRoutes,
  ...programmeRoutes,
  ...projectRoutes,
  ...repeatRoutes,
  ...privacyRoutes,
  ...supportCaseRoutes,
  ...feedbackRoutes,
  ...assistantRoutes,
};
