/** Rights under the Data Privacy Act: requests to the Data Protection Officer, and policies that wait for a yes. */
import { apiClient } from '@/services/http/api-client.service';
import { type Arrival, sendOnce, sendOrCheck } from '@/services/http/send-once';
import { answerExtra, answerRecords } from '@/services/http/service-answer';
import {
  givenText,
  givenWord,
  id,
  lazy,
  record,
  type RecordOf,
  text,
  word,
} from '@/utils/record-fields';

const BASE = '/api/v1/compliance';

/** What the app can ask for. The service may list requests of other types too. */
export type DataRequestType = 'access' | 'correction' | 'erasure';

const dataRequestRecord = lazy(() =>
  record({
    id: id(),
    requestType: givenWord<DataRequestType | 'portability' | 'restriction' | 'objection'>(),
    status: givenWord<'received' | 'in_progress' | 'completed' | 'rejected'>(),
    receivedAt: text(),
    /** By when an answer is aimed at. */
    dueAt: text(),
    rejectionReason: text(),
    responsePayloadUrl: text(),
  }),
);
export type DataSubjectRequest = RecordOf<typeof dataRequestRecord>;

const pendingConsentRecord = lazy(() =>
  record({
    consentType: id(),
    latestVersion: id(),
    changeSummary: givenText(),
    /** The version that the person last acted on, and how. */
    userCurrentVersion: text(),
    userLastAction: word<'granted'>(),
  }),
);
/** A policy that has changed since the person agreed to it. */
export type PendingMaterialConsent = RecordOf<typeof pendingConsentRecord>;

type NewDataRequest = { requestType: DataRequestType; userMessage?: string };
type Consent = { consentType: string; version: string; granted: boolean };

/** Null when the service accepted the request and said nothing about it that can be read. */
async function submitDataSubjectRequest({
  requestType,
  userMessage,
}: NewDataRequest): Promise<DataSubjectRequest | null> {
  const body = { requestType, userMessage: userMessage ?? null };
  return answerExtra(await apiClient.post(`${BASE}/dsr`, body), dataRequestRecord) ?? null;
}

export const listMyDsrs = async (limit = 50): Promise<DataSubjectRequest[]> =>
  answerRecords(
    await apiClient.get(`${BASE}/my-requests`, { params: { limit } }),
    dataRequestRecord,
  );

export const listPendingMaterialConsents = async (): Promise<PendingMaterialConsent[]> =>
  answerRecords(await apiClient.get(`${BASE}/my-pending-consents`), pendingConsentRecord);

async function recordConsent(body: Consent): Promise<void> {
  await apiClient.post(`${BASE}/consent`, body);
}

/** Where an earlier press turns out to have arrived, nothing is sent. */
export const fileDataRequest = (request: NewDataRequest): Promise<Arrival<DataSubjectRequest>> =>
  sendOnce({
    what: `data request ${request.requestType}`,
    send: () => submitDataSubjectRequest(request),
    held: async () =>
      (await listMyDsrs()).filter(({ requestType }) => requestType === request.requestType),
  });

export const agreeToPolicy = ({
  consentType,
  latestVersion: version,
}: PendingMaterialConsent): Promise<unknown> =>
  sendOrCheck(
    () => recordConsent({ consentType, version, granted: true }),
    // A newer version takes the place of this one, which proves nothing.
    async () =>
      !(await listPendingMaterialConsents()).some((one) => one.consentType === consentType),
  );
