import { ACCEPTED_TYPES } from '../media';
import { REQUEST_LIMITS } from '../request-limits';
import type { Routes } from '../routes';

export const configRoutes: Routes = {
  'GET /config': ({ world: { settings } }) => ({
    data: {
      currency: 'PHP',
      currencySymbol: '₱',
      timezone: 'Asia/Manila',
      serviceFeeRate: 0,
      serviceFeeMin: 0,
      serviceFeeMax: 50_000,
      escrowAutoConfirmHours: 24,
      escrowDisputeWindowHours: 48,
      otpLength: settings.signInCode.length,
      otpCooldownSeconds: settings.codeCooldownSeconds,
      quoteExpiryHours: 48,
      maxQuotesPerBooking: 5,
      maxServiceRadiusKm: 50,
      providerMaxServices: 10,
      providerSelfSignupEnabled: true,
      requestFirstBooking: settings.requestFirstBooking,
      ...REQUEST_LIMITS,
      requestMaxRounds: 3,
      requestShowDeclinedAmount: true,
      requestThreadsEnabled: true,
      requestProviderPollSeconds: 30,
      requestAsapAnyHour: true,
      requestAsapHours: 4,
      minimumQuoteAmount: 10_000,
      jobMedia: {
        ...REQUEST_LIMITS.jobMedia,
        videoMimeTypes: ACCEPTED_TYPES.video,
      },
      referralProgramEnabled: true,
      sukiProgramEnabled: true,
      // A code's saving would be shown, and the full price charged all the same.
      rewardsPromosEnabled: false,
      referralOffer: { referrerRewardPhp: 100, refereeRewardPhp: 100, minCompletedBookingPhp: 500 },
      featureFlags: {
        promoRedemptionEnabled: true,
        abTestingEnabled: false,
        businessContractBookingEnabled: false,
      },
      externalPaymentsOnHold: false,
      externalPaymentMethods: ['card', 'gcash', 'maya', 'qrph'],
      walletTopUpsEnabled: true,
      phoneAlertsAvailable: true,
      mapsProfile: {
        schemaVersion: 1,
        provider: 'google',
        revision: 'google-v1',
        addressSearchAvailable: true,
        clientAddressSearchEnabled: true,
      },
    },
  }),

  'GET /settings/cancellation-policy': () => ({
    data: {
      intro_text:
        'Free until the Service Provider is on the way. After that, part of the price may be kept.',
    },
  }),

  // No newer package than the one that asks.
  'GET /app-releases/android/latest': () => ({ data: null }),
};
