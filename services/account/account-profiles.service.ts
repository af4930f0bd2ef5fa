import { queryOptions, useQuery } from '@tanstack/react-query';

import { useSideInUse } from '@/services/account/profile-switch.store';
import { apiClient } from '@/services/http/api-client.service';
import { useAuthStore } from '@/services/session/auth.store';
import type { User } from '@/services/session/signed-in-user';
import { entryOf } from '@/utils/code-words';
import { isRecord } from '@/utils/records';

export type ProfileKind = 'customer' | 'provider' | 'team';

export type AppProfile = {
  id: string;
  kind: ProfileKind;
  title: string;
  subtitle?: string;
  photoUrl?: string;
  /** As the service sends it; the app doesn't interpret it. */
  providerStatus?: unknown;
};

/** The service's answer. Its entries are read one by one, so that an odd one costs nothing but itself. */
type AccountProfiles = { profiles: unknown[] };

export const ACCOUNT_PROFILES_KEY = ['account-profiles'] as const;
const PROFILES_STALE_MS = 60_000;

export const PROFILE_KIND_TITLE: Readonly<Record<ProfileKind, string>> = {
  customer: 'Customer',
  provider: 'Service Provider',
  team: 'Team member',
};

const KIND_BY_ROLE: Readonly<Record<string, ProfileKind>> = {
  customer: 'customer',
  provider: 'provider',
  provider_staff: 'team',
};

const profileKindForRole = (role: string | null | undefined): ProfileKind | null =>
  entryOf(KIND_BY_ROLE, role);

export function profileId(kind: ProfileKind, user: User): string {
  return `${kind}:${user.id}`;
}

const textOrAbsent = (value: unknown) => (typeof value === 'string' && value ? value : undefined);

/** What is known of a profile that the service doesn't list. */
const bareProfile = (kind: ProfileKind, user: User): AppProfile => ({
  id: profileId(kind, user),
  kind,
  title: PROFILE_KIND_TITLE[kind],
  photoUrl: textOrAbsent(user.avatarUrl),
});

/** The one profile that the role alone gives, for as long as the service hasn't said more. */
function profilesFromUser(user: User | null | undefined): AppProfile[] {
  const kind = profileKindForRole(user?.role);
  return user && kind ? [bareProfile(kind, user)] : [];
}

export function profilesFromAccountResponse(
  answer: AccountProfiles | null | undefined,
  user: User | null | undefined,
): AppProfile[] {
  const profiles = user
    ? (answer?.profiles ?? []).flatMap((entry) => readProfile(entry, user))
    : [];
  return profiles.length > 0 ? profiles : profilesFromUser(user);
}

function readProfile(entry: unknown, user: User): AppProfile[] {
  if (!isRecord(entry)) return [];
  const kind = entry.profileType;
  if (kind !== 'customer' && kind !== 'provider') return [];
  return [
    {
      id: profileId(kind, user),
      kind,
      title: PROFILE_KIND_TITLE[kind],
      subtitle: textOrAbsent(entry.subtitle),
      photoUrl: textOrAbsent(entry.photoUrl) ?? textOrAbsent(user.avatarUrl),
      providerStatus: entry.providerStatus,
    },
  ];
}

function readAccountProfiles(answer: unknown): AccountProfiles | null {
  const data = isRecord(answer) ? answer.data : null;
  if (!isRecord(data) || !Array.isArray(data.profiles)) return null;
  return { profiles: data.profiles };
}

async function fetchAccountProfiles(): Promise<AccountProfiles | null> {
  const answer = await apiClient.get('/api/v1/account/profiles');
  return readAccountProfiles(answer.data);
}

export async function switchAccountProfile(
  profileType: 'customer' | 'provider',
): Promise<AccountProfiles | null> {
  const answer = await apiClient.post('/api/v1/account/profiles/switch', { profileType });
  return readAccountProfiles(answer.data);
}

export const accountProfilesQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: [...ACCOUNT_PROFILES_KEY, userId],
    queryFn: fetchAccountProfiles,
    staleTime: PROFILES_STALE_MS,
    retry: false,
  });

/** The signed-in person's profiles, and the one in use. */
export function useAppProfiles(): { profiles: AppProfile[]; active: AppProfile | null } {
  const user = useAuthStore((state) => state.user);
  const side = useSideInUse();
  const { data } = useQuery({ ...accountProfilesQuery(user?.id), enabled: side !== null });
  const profiles = profilesFromAccountResponse(data, user);
  // What somebody booked before they were approved as a Service Provider is still a customer's, whose profile isn't listed.
  if (user && side === 'customer' && profiles.every(({ kind }) => kind !== side))
    profiles.unshift(bareProfile(side, user));
  return { profiles, active: profiles.find(({ kind }) => kind === side) ?? profiles[0] ?? null };
}

/** Whether a Service Provider is a customer too. Everybody else is what their role says, and the service isn't asked. */
export function useCustomerProfile(isWanted: boolean) {
  const user = useAuthStore((state) => state.user);
  const isAsked = isWanted && user?.role === 'provider';
  const { data, isFetching, refetch } = useQuery({
    ...accountProfilesQuery(user?.id),
    enabled: isAsked,
  });
  const has = isAsked ? hasCustomerProfile(data, user) : user?.role === 'customer';
  return { has, isReading: has === null && isFetching, readAgain: () => void refetch() };
}

/** Null while the service hasn't said. */
export const hasCustomerProfile = (
  answer: AccountProfiles | null | undefined,
  user: User,
): boolean | null =>
  answer ? profilesFromAccountResponse(answer, user).some(({ kind }) => kind === 'customer') : null;
