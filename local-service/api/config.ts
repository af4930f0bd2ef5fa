import type { LegalValues } from '@/services/legal/legal-values.service';

import { ACCEPTED_TYPES } from '../media';
import { EXTERNAL_METHODS } from '../payment-methods';
import { PAYOUT_RULES } from '../payouts';
import { REFERRAL_OFFER } from '../programmes';
import { REFUND_WORDS, REFUNDS } from '../refunds';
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
      referralOffer: REFERRAL_OFFER,
      featureFlags: {
        promoRedemptionEnabled: true,
        abTestingEnabled: false,
        businessContractBookingEnabled: false,
      },
      externalPaymentsOnHold: false,
      externalPaymentMethods: Object.values(EXTERNAL_METHODS),
      walletTopUpsEnabled: true,
      ...PAYOUT_RULES,
      payoutSafetyEnabled: settings.payoutSafety,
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
    data: { intro_text: REFUND_WORDS },
  }),

  // The address tells them from those that the app has built in.
  'GET /settings/legal-values': () => {
    const data: LegalValues = {
      reportWindowHours: 24,
      providerAnswerHours: 48,
      minimumWithdrawalCentavos: 10_000,
      ratingFloor: 2.5,
      ratingMinReviews: 5,
      tierBonus: { founding: 0.5, new: 0, verified: 0.25, pro: 0.5, elite: 1 },
      refunds: REFUNDS,
      retention: {
        coolingOffDays: 30,
        smsCodeRecordDays: 30,
        emailSignInRecordDays: 90,
        comingSoonSearchDays: 90,
        voiceFeedbackDays: 365,
        dataExportDays: 7,
        backupDays: 14,
      },
      company: {
        legalName: 'Dalvenora Philippines Marketplace',
        registeredAddress: '12 Gorordo Avenue, Cebu City',
        registrationNumber: '',
        tin: '',
      },
      supportEmail: 'support@dalvenora.ph',
    };
    return { data };
  },

  // No newer package than the one that asks.
  'GET /app-releases/android/latest': () => ({ data: null }),
};
