/** A Service Provider's payout accounts as the service would keep them, for the screens that show and change them. */
import type { fakeService } from '@/tests/support/fake-service';

export const DESTINATIONS = '/api/v1/wallet/payout-destinations';

export const GCASH = {
  id: 'gcash-1',
  method: 'gcash',
  accountLast4: '4567',
  accountName: 'Maria Santos',
  status: 'active',
};

export const NEW_ACCOUNT = { ...GCASH, id: 'new-1', accountLast4: '0001', status: 'pending_code' };

export function serveAccounts(service: ReturnType<typeof fakeService>, accounts: object = {}) {
  service.on('GET', '/api/v1/config', { data: { payoutSafetyEnabled: true } });
  service.on('GET', DESTINATIONS, { data: accounts });
}
