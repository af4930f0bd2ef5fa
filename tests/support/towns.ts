import { fireEvent, screen, waitFor } from '@testing-library/react-native';

import type { fakeService } from '@/tests/support/fake-service';

export const CEBU_CITY = 'c0000000-0000-4000-8000-000000000001';
export const BALAMBAN = 'c0000000-0000-4000-8000-000000000002';
export const PANGLAO = 'c0000000-0000-4000-8000-000000000003';
export const METRO_CEBU = 'd0000000-0000-4000-8000-000000000001';

const TOWNS: Record<string, { id: string; name: string; open?: boolean }[]> = {
  Cebu: [
    { id: BALAMBAN, name: 'Balamban' },
    { id: CEBU_CITY, name: 'Cebu City', open: true },
  ],
  Bohol: [{ id: PANGLAO, name: 'Panglao' }],
};

export const WAITLIST_SETTINGS = {
  enabled: true,
  purpose: { body: 'Keep my details.', version: 'p1', status: 'approved', pendingAttorney: false },
  marketing: { body: 'Send me offers.', version: 'm1', status: 'approved', pendingAttorney: false },
  formToken: 'token-1',
};

/** The lists that every waiting-list screen reads, with no town search unless a test offers one. */
export function serveTowns(service: ReturnType<typeof fakeService>): void {
  service.on('GET', '/api/v1/localities', ({ query }) => ({
    data: query.province
      ? { localities: TOWNS[query.province] ?? [] }
      : { provinces: Object.keys(TOWNS).map((name) => ({ name })) },
  }));
  service.on('GET', '/api/v1/localities/address-provider', { data: {} });
  service.on('GET', '/api/v1/waitlist/consent-text', { data: WAITLIST_SETTINGS });
}

/** Chooses from a place field as a person does: opens its sheet and presses the row. */
export async function choosePlace(field: string, name: string): Promise<void> {
  await waitFor(() => expect(screen.getByTestId(field)).toBeEnabled());
  fireEvent.press(screen.getByTestId(field));
  fireEvent.press(await screen.findByRole('radio', { name }));
}
