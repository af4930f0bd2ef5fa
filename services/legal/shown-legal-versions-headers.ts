import {
  LEGAL_DOCUMENT_VERSIONS,
  SHOWN_LEGAL_VERSIONS_HEADER,
} from '@/services/legal/legal-document-versions';

/** Tells the service which terms and privacy policy the person was shown, on each call that can end with a new account. */
export function shownLegalVersionsHeaders(): Record<string, string> {
  const { termsOfService, privacyPolicy } = LEGAL_DOCUMENT_VERSIONS;
  return { [SHOWN_LEGAL_VERSIONS_HEADER]: `${termsOfService},${privacyPolicy}` };
}
