import { apiClient } from '@/services/http/api-client.service';
import { answerRecord } from '@/services/http/service-answer';
import { lazy, record, text, type RecordOf } from '@/utils/record-fields';

const cancellationPolicyRecord = lazy(() => record({ intro_text: text() }));
/** What cancelling a booking costs, in the service's own words. */
type CancellationPolicy = RecordOf<typeof cancellationPolicyRecord>;

export const fetchCancellationPolicy = async (): Promise<CancellationPolicy> =>
  answerRecord(
    await apiClient.get('/api/v1/settings/cancellation-policy'),
    cancellationPolicyRecord,
  );

interface CancellationConfirmSummary {
  intro: string;
  linkLabel: string;
}

export const CANCELLATION_LINK = 'Read the full cancellation policy';

/** As much of it as somebody reads before they confirm a booking. */
export const policyToConfirmSummary = ({
  intro_text: intro,
}: CancellationPolicy): CancellationConfirmSummary => ({
  intro: intro?.trim() || 'Cancellation terms apply once you confirm.',
  linkLabel: CANCELLATION_LINK,
});
