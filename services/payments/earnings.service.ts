import { apiClient } from '@/services/http/api-client.service';
import { answerRecord } from '@/services/http/service-answer';
import { earningsSummaryRecord, type EarningsSummary } from '@/services/payments/payout.types';

export const getEarningsSummary = async (): Promise<EarningsSummary> =>
  answerRecord(await apiClient.get('/api/v1/providers/me/earnings/summary'), earningsSummaryRecord);
