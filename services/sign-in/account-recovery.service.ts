import { apiClient } from '@/services/http/api-client.service';

/** What a person who can't sign in tells the support team. */
export type RecoveryRequest = {
  fullName: string;
  oldPhone?: string;
  oldEmail?: string;
  reachMe: string;
  kind?: 'account_closed';
  message?: string;
};

export async function requestAccountRecovery(request: RecoveryRequest): Promise<void> {
  await apiClient.post('/api/v1/auth/recovery/request', request, { auth: 'anonymous' });
}
