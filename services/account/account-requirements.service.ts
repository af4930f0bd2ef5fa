/** Details that an account must hold before the service lets it do something. */
import { apiClient, ApiError } from '@/services/http/api-client.service';
import { sendOrCheck } from '@/services/http/send-once';
import { fieldsOf } from '@/utils/records';

/** In the order in which they are asked for. */
const REQUIREMENTS = [
  'first_name',
  'last_name',
  'confirmed_contact',
  'confirmed_mobile',
  'house_street',
  'password',
] as const;

export type AccountRequirement = (typeof REQUIREMENTS)[number];

/** What the person was about to do. */
export type RequirementMoment = 'send' | 'accept' | 'pay' | 'apply' | 'payout';

const PROFILE_INCOMPLETE_CODE = 'PROFILE_INCOMPLETE';
/** Of the house-and-street line, without the spaces around it. */
export const HOUSE_STREET_MIN_CHARS = 5;

const BEFORE_PAYING = ['first_name', 'last_name', 'confirmed_mobile', 'house_street'] as const;
const EVERYTHING: Readonly<Partial<Record<RequirementMoment, readonly AccountRequirement[]>>> = {
  send: ['confirmed_contact'],
  apply: ['first_name', 'last_name', 'confirmed_mobile'],
  payout: ['password'],
};

/** All that a moment may ask for, where the service doesn't say what is missing. */
export const everythingFor = (moment: RequirementMoment): AccountRequirement[] => [
  ...(EVERYTHING[moment] ?? BEFORE_PAYING),
];

const knownOf = (missing: unknown): AccountRequirement[] =>
  Array.isArray(missing) ? REQUIREMENTS.filter((known) => missing.includes(known)) : [];

const isProfileIncomplete = (error: unknown): error is ApiError =>
  error instanceof ApiError && error.body?.error?.code === PROFILE_INCOMPLETE_CODE;

export function missingFromError(error: unknown): AccountRequirement[] | null {
  if (!isProfileIncomplete(error)) return null;
  const missing = knownOf(error.body?.error?.missing);
  return missing.length > 0 ? missing : null;
}

/** What a refusal asks the person to fill in first; null when the call failed for another reason. */
export const detailsAskedBy = (
  error: unknown,
  moment: RequirementMoment,
): AccountRequirement[] | null =>
  isProfileIncomplete(error) ? (missingFromError(error) ?? everythingFor(moment)) : null;

const REQUIREMENTS_PATH = '/api/v1/account/requirements';

export async function getAccountRequirements(
  moment: RequirementMoment,
  bookingId?: string,
): Promise<AccountRequirement[]> {
  const ofBooking = bookingId ? `&bookingId=${encodeURIComponent(bookingId)}` : '';
  const response = await apiClient.get(`${REQUIREMENTS_PATH}?for=${moment}${ofBooking}`);
  return knownOf(fieldsOf(response.data?.data).missing);
}

export const saveHouseStreet = (bookingId: string, houseStreet: string): Promise<unknown> =>
  sendOrCheck(
    () => apiClient.post(`${REQUIREMENTS_PATH}/house-street`, { bookingId, houseStreet }),
    // It was asked for because the booking had none.
    async () => !(await getAccountRequirements('pay', bookingId)).includes('house_street'),
  );
