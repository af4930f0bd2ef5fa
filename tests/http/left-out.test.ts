import { getCurrentTerms } from '@/services/business/business-accounts.service';
import { getApplicationStatus } from '@/services/onboarding/provider-joining.service';
import { suggestAddresses } from '@/services/places/address-suggestions.service';
import { searchTowns } from '@/services/places/town-search.service';
import { getAccountSignInMethods } from '@/services/sign-in/account-sign-in-methods.service';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();
const search = { revision: 'google-v1', sessionToken: 's', signal: new AbortController().signal };

it.each<[what: string, call: string, data: unknown, read: () => Promise<unknown>, is: unknown]>([
  [
    'ways to sign in, none of them connected',
    'GET /account/sign-in-methods',
    { available: {}, hasPassword: true },
    getAccountSignInMethods,
    { available: { google: false, facebook: false }, connections: [], hasPassword: true },
  ],
  [
    'an application that nobody has rejected',
    'GET /providers/application-status',
    { status: 'pending' },
    getApplicationStatus,
    { status: 'pending', rejectionReason: null },
  ],
  ['no application', 'GET /providers/application-status', undefined, getApplicationStatus, null],
  [
    'no terms of a company',
    'GET /business/c1/terms/current',
    undefined,
    () => getCurrentTerms('c1'),
    null,
  ],
  [
    'no town of that name',
    'POST /localities/address-search',
    {},
    () => searchTowns('Xyz', 'directory'),
    [],
  ],
  ['no address like it', 'POST /geo/autocomplete', {}, () => suggestAddresses('Xyz', search), []],
])('reads an answer that leaves out what is empty: %s', async (_, call, data, read, is) => {
  const [method = '', path = ''] = call.split(' ');
  service.on(method as 'GET', `/api/v1${path}`, { raw: { success: true, data } });
  await expect(read()).resolves.toEqual(is);
});
