import { Routes } from '@/constants/routes';
import type { HelpAudience } from '@/services/support/support-chat.types';

/** The screens that automated answers may point at, for each side of the marketplace. */
const SUPPORT_APP_SCREENS: ReadonlyMap<
  string,
  Readonly<Partial<Record<HelpAudience, string>>>
> = new Map([
  ['app:earnings', { provider: Routes.PROVIDER_TABS.EARNINGS }],
  ['app:jobs', { provider: Routes.PROVIDER_TABS.JOBS }],
  ['app:reviews', { provider: Routes.PROVIDER.REVIEWS }],
  ['app:documents', { provider: Routes.PROVIDER.DOCUMENTS }],
  ['app:payout-account', { provider: Routes.PROVIDER.PAYOUT_SETTINGS }],
  ['app:bookings', { customer: Routes.TABS.BOOKINGS }],
  [
    'app:profile',
    { customer: Routes.TABS.PROFILE, provider: Routes.PROVIDER_TABS.PROVIDER_PROFILE },
  ],
]);

export const supportAppScreenRoute = (link: string, audience: HelpAudience): string | null =>
  SUPPORT_APP_SCREENS.get(link)?.[audience] ?? null;
