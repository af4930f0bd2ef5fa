/**
 * Version ids of the legal documents in this build. An id is shown, sent and compared as a whole, never taken apart.
 * A new text means a new id here.
 */
export const LEGAL_DOCUMENT_VERSIONS = {
  termsOfService: 'tos-2026-11-11',
  privacyPolicy: 'privacy-2026-11-11',
  serviceProviderAgreement: 'spa-2026-11-11',
} as const;

/** The date printed on the version line of each document. */
export const LEGAL_TEXT_DATE_LABEL = 'November 11, 2026';

export const SHOWN_LEGAL_VERSIONS_HEADER = 'X-Legal-Versions';
