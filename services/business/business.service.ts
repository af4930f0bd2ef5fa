/** Company workspaces: what a business books and pays together. */
import { z } from 'zod';

import { apiClient } from '@/services/http/api-client.service';
import { answerList } from '@/services/http/service-answer';

export async function getBusinessAccounts(
  page: number,
  pageSize: number,
): Promise<{ items: unknown[]; total: number }> {
  const response = await apiClient.get('/api/v1/business', { params: { page, pageSize } });
  return {
    items: answerList(response),
    total: z.object({ total: z.number() }).parse(response.data?.pagination).total,
  };
}
