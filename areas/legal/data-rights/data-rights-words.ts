import type {
  DataRequestType,
  DataSubjectRequest,
  PendingMaterialConsent,
} from '@/services/legal/compliance.service';
import { type CodeTable, codeWords, entryOf } from '@/utils/code-words';
import { formatDate } from '@/utils/manila-date';

export type DsrFlow = {
  key: DataRequestType;
  title: string;
  shortDescription: string;
  longDescription: string;
  ctaLabel: string;
  /** The word DELETE has to be typed first. */
  requireDeleteConfirmation: boolean;
};

/** What people can ask for, in the order of the screen. */
export const DSR_FLOWS: readonly DsrFlow[] = [
  {
    key: 'access',
    title: 'Request a copy of my data',
    shortDescription: 'Get a copy of the personal data we hold about you.',
    longDescription:
      'You have the right under the Data Privacy Act (RA 10173) to access and receive a copy of your personal data. Our current target is to update this request within 15 days. The DPO may contact you through your registered details if information or a secure delivery method is needed.',
    ctaLabel: 'Request my data',
    requireDeleteConfirmation: false,
  },
  {
    key: 'correction',
    title: 'Correct my information',
    shortDescription: 'Fix inaccurate or incomplete personal data.',
    longDescription:
      'If any of the personal data we hold about you is inaccurate or out of date, you have the right to have it corrected. Tell us what needs to be updated below. Our current response target is 15 days.',
    ctaLabel: 'Send correction request',
    requireDeleteConfirmation: false,
  },
  {
    key: 'erasure',
    title: 'Deactivate and anonymize my account',
    shortDescription:
      'Deactivate your account and anonymize personal identifiers after a cooling-off period.',
    longDescription:
      'You may request account deactivation and anonymization. A 30-day cooling-off period applies before processing. Some booking, payment, dispute, tax, and compliance records may be retained where required, while personal identifiers are removed where the current workflow supports it. Our current response target is 15 days.',
    ctaLabel: 'Request deactivation',
    requireDeleteConfirmation: true,
  },
];

export const flowOf = (key: unknown): DsrFlow | null =>
  DSR_FLOWS.find((flow) => flow.key === key) ?? null;

const DSR_STATUS_WORDS: CodeTable<DataSubjectRequest['status'], string> = {
  received: 'Received',
  in_progress: 'In progress',
  completed: 'Completed',
  rejected: 'Declined',
};

/** Of requests that the app shows and never sends. */
const OTHER_DSR_REQUEST_NAMES: CodeTable<
  Exclude<DataSubjectRequest['requestType'], DataRequestType>,
  string
> = {
  portability: 'Data portability request',
  restriction: 'Restriction request',
  objection: 'Objection request',
};

const CONSENT_NAMES: Readonly<Record<string, string>> = {
  privacy_policy: 'Privacy Policy',
  terms_of_service: 'Terms of Service',
  marketing_consent: 'Marketing consent',
  ic_agreement: 'Service Provider Agreement',
  cookie_policy: 'Browser storage (Privacy Policy section 10)',
  data_processing: 'Data processing consent',
  biometric_consent: 'Biometric consent',
};

export const dsrStatusWord = (status: string): string =>
  entryOf(DSR_STATUS_WORDS, status) ?? codeWords(status);

export const dsrRequestName = (requestType: string): string =>
  flowOf(requestType)?.title ??
  entryOf(OTHER_DSR_REQUEST_NAMES, requestType) ??
  codeWords(requestType);

export const consentName = (consentType: string): string =>
  entryOf(CONSENT_NAMES, consentType) ?? codeWords(consentType);

/** What became of the version before; nothing when there was none. */
export function earlierConsent({ userCurrentVersion, userLastAction }: PendingMaterialConsent) {
  if (!userCurrentVersion) return '';
  const done = userLastAction === 'granted' ? 'accepted' : 'reviewed';
  return `You previously ${done} version ${userCurrentVersion}.`;
}

/** "Sent January 5, 2026. Target January 20, 2026.", as far as the dates can be read. */
export function requestDates({ receivedAt, dueAt }: DataSubjectRequest): string {
  const [sent, due] = [formatDate(receivedAt), formatDate(dueAt)];
  return [sent && `Sent ${sent}.`, due && `Target ${due}.`].filter(Boolean).join(' ');
}

/** What people read out when they ask about a request. */
export const requestReference = ({ id }: DataSubjectRequest): string => id.slice(-8).toUpperCase();

/** The service's answer opens outside the app, so only a full https address will do. */
export function secureResponseUrl(url: string | null | undefined): string | null {
  try {
    return url && new URL(url).protocol === 'https:' ? url : null;
  } catch {
    return null;
  }
}
