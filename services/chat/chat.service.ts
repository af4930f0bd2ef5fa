import { apiClient } from '@/services/http/api-client.service';
import { isRecord } from '@/utils/records';

/** The unread messages over all of the signed-in person's conversations. */
export async function getUnreadCount(): Promise<number> {
  const { data: answer } = await apiClient.get('/api/v1/conversations/unread/count');
  const count = isRecord(answer?.data) ? answer.data.unreadCount : null;
  return typeof count === 'number' && Number.isFinite(count) ? count : 0;
}
