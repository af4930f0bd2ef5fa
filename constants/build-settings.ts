/**
 * What a build is told from outside. Each variable stands here by its full name, since the bundler puts its value in
 * place of exactly that text.
 */
export const buildSettings = {
  /** The service's web origin, with an optional base path. */
  apiUrl: process.env.EXPO_PUBLIC_API_URL ?? '',
  sentryDsn: process.env.EXPO_PUBLIC_SENTRY_DSN ?? '',
  androidPackage: process.env.EXPO_PUBLIC_ANDROID_PACKAGE ?? '',
  /** SHA-256 of the certificate that signs the app's releases, 64 upper-case hexadecimal digits. */
  releaseCertificateSha256: process.env.EXPO_PUBLIC_RELEASE_CERTIFICATE_SHA256 ?? '',
  /** The mailbox of the support team. */
  supportEmail: process.env.EXPO_PUBLIC_SUPPORT_EMAIL || 'support@dalvenora.ph',
  /** Of the public website, without "https://": answers of the help assistant link to its pages. */
  websiteHost: process.env.EXPO_PUBLIC_WEBSITE_HOST ?? '',
  turnstileSiteKey: process.env.EXPO_PUBLIC_TURNSTILE_SITE_KEY ?? '',
  /** Sign-in shortcuts into prepared accounts, for demonstrations and for testers. Off unless set. */
  demoMode: process.env.EXPO_PUBLIC_DEMO_MODE ?? '',
  demoCustomerPhone: process.env.EXPO_PUBLIC_DEMO_CUSTOMER_PHONE ?? '',
  demoProviderPhone: process.env.EXPO_PUBLIC_DEMO_PROVIDER_PHONE ?? '',
  demoCode: process.env.EXPO_PUBLIC_DEMO_CODE ?? '',
  testerCustomerPhone: process.env.EXPO_PUBLIC_TESTER_CUSTOMER_PHONE ?? '',
  testerProviderPhone: process.env.EXPO_PUBLIC_TESTER_PROVIDER_PHONE ?? '',
  testerCode: process.env.EXPO_PUBLIC_TESTER_CODE ?? '',
} as const;
