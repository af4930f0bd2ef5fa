import { buildSettings } from '@/constants/build-settings';
import { REQUEST_LIMITS } from '@/constants/request-limits';
import { resolveAppVersion, UNKNOWN_APP_VERSION } from '@/services/config/device.service';
import { ACCEPTED_MIME } from '@/services/media/media-types';

/**
 * The service's base URL in one form, however the build setting was written: no trailing slash, and no "/api" or
 * "/api/v1" at its end, since every path of the service begins with that itself.
 */
export function normalizeApiBaseUrl(text: string): string {
  const trimmed = text.trim();
  const origin = /^[a-z][a-z0-9+.-]*:\/\/[^/?#]*/i.exec(trimmed)?.[0] ?? '';
  let rest = trimmed.slice(origin.length);
  if (/[?#]/.test(rest)) return origin + rest;
  for (;;) {
    const shorter = rest.replace(/\/+$/, '').replace(/\/api(\/v1)?$/i, '');
    if (shorter === rest) return origin + rest;
    rest = shorter;
  }
}

function requiredApiUrl(): string {
  const url = normalizeApiBaseUrl(buildSettings.apiUrl);
  if (url === '') {
    throw new Error(
      'EXPO_PUBLIC_API_URL is missing. It is required for production builds and must be set in the build profile.',
    );
  }
  return url;
}

/** The settings that the app is built with. Amounts are in centavos. They never change while the app runs. */
export const platformConfig = {
  get appVersion(): string {
    return resolveAppVersion() ?? UNKNOWN_APP_VERSION;
  },
  appName: 'Dalvenora',
  apiUrl: requiredApiUrl(),
  currency: 'PHP',
  currencySymbol: '₱',
  currencyLocale: 'en-PH',
  timezone: 'Asia/Manila',
  serviceFeeRate: 0,
  guaranteeFundRate: 0.015,
  minimumServiceFee: 0,
  maximumServiceFee: 50000,
  escrowAutoConfirmHours: 24,
  escrowDisputeWindowHours: 48,
  otpLength: 6,
  otpExpiryMinutes: 5,
  otpMaxAttempts: 3,
  otpCooldownSeconds: 60,
  quoteExpiryHours: 48,
  maxQuotesPerBooking: 5,
  providerNoShowMinutes: 30,
  nbiExpiryWarningDays: 30,
  maxServiceRadius: 50,
  providerMaxServices: 10,
  referralBonusDefault: 5000,
  minimumQuoteAmount: 10000,
  minimumChangeOrderAmount: 100,
  sukiPointsPerPeso: 100,
  sukiMinRedeemPoints: 500,
  maxImageSizeMB: REQUEST_LIMITS.photoMaxBytes / 1024 ** 2,
  /** Photos that go with a review, a dispute or an extra charge. A request's are in `constants/request-limits`. */
  maxImagesPerBooking: 10,
  allowedImageTypes: ACCEPTED_MIME.photo as readonly string[],
  withdrawalProcessingDays: 3,
  vatRate: 0.12,
  defaultPageSize: 20,
  maxPageSize: 100,
};

export type PlatformConfig = Readonly<typeof platformConfig>;
