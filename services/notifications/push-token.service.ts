import { apiClient } from '@/services/http/api-client.service';
import { getPublicItem, removePublicItem } from '@/services/storage/public-storage.service';

/** The push token that the service last took from this device. */
export const PUSH_TOKEN_ITEM = 'pushToken';

/** Part of signing out: no more pushes for the person who leaves. Never fails, and forgets the token in every case. */
export async function unregisterStoredPushToken(): Promise<void> {
  try {
    const token = getPublicItem(PUSH_TOKEN_ITEM);
    // First of all: by the time of a late answer the next person may have registered this phone.
    removePublicItem(PUSH_TOKEN_ITEM);
    if (token) await apiClient.post('/api/v1/notifications/push-token/unregister', { token });
  } catch {
    // Signing out goes on, and the next sign-in registers anew.
  }
}
