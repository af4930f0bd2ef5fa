/** Teams: of a Service Provider, who invites people and gives them jobs, and of those who join and do the jobs. */
import { getBookingById } from '@/services/bookings/booking.service';
import { apiClient, refreshAuthSession } from '@/services/http/api-client.service';
import { isGoneError } from '@/services/http/error-message';
import { addOnce, deleteFrom, saveInTurn, sendOrCheck } from '@/services/http/send-once';
import { answerExtra, answerRecord, answerRecords } from '@/services/http/service-answer';
import {
  type LeaveTeamResult,
  leaveTeamRecord,
  staffAssignedJobRecord,
  type StaffAssignedJob,
  type StaffInvite,
  staffInviteRecord,
  type StaffMember,
  staffMemberRecord,
  staffSessionRecord,
  type StaffTeam,
  staffTeamRecord,
} from '@/services/staff/staff.types';
import { pathSegment } from '@/utils/path-segment';
import { isSameValue } from '@/utils/same-value';

const PROVIDERS = '/api/v1/providers';
const STAFF = '/api/v1/staff';

// The Service Provider's side

export const getMyStaff = async (): Promise<StaffMember[]> =>
  answerRecords(await apiClient.get(`${PROVIDERS}/staff`), staffMemberRecord);

/** Goes out by text message, by e-mail or both: one of them is needed. */
export type NewStaffInvite = { phone?: string; email?: string; roleTitle?: string };

/** One that has run out is renewed when its person is invited again, and ends on another day then. */
const openInvites = async () =>
  (await getMyStaff())
    .filter(({ status, userId }) => status === 'invited' && !userId)
    .map((member) => ({ ...member, id: `${member.id} ${member.inviteExpiresAt ?? ''}` }));

export const inviteStaff = (invite: NewStaffInvite): Promise<unknown> =>
  addOnce<StaffMember>(
    {
      what: 'invite to the team',
      send: () => apiClient.post(`${PROVIDERS}/staff`, invite).then(() => null),
      held: openInvites,
    },
    ({ invitePhone, inviteEmail }) =>
      isSameValue(invitePhone, invite.phone) && isSameValue(inviteEmail, invite.email),
  );

/** Ends a membership, or an invitation that nobody has accepted yet. */
export const removeStaff = (staffId: string): Promise<unknown> =>
  deleteFrom(`${PROVIDERS}/staff`, staffId, async () =>
    (await getMyStaff()).filter(({ status }) => status !== 'deactivated'),
  );

/** Asks the back office once more to approve somebody whom it has sent back. */
export const submitStaffForReview = (staffId: string): Promise<unknown> =>
  sendOrCheck(
    () => apiClient.post(`${PROVIDERS}/staff/${pathSegment(staffId)}/submit`, {}),
    async () =>
      (await getMyStaff()).some(({ id, status }) => id === staffId && status === 'pending_review'),
  );

/** Null gives the job back to the Service Provider. */
export async function assignStaffToBooking(
  bookingId: string,
  staffId: string | null,
): Promise<void> {
  await apiClient.post(`${PROVIDERS}/bookings/${pathSegment(bookingId)}/assign-staff`, { staffId });
}

/** `before`: who was to do it until now. That it is still them is no proof once the service has refused. */
export async function giveJobTo(
  bookingId: string,
  staffId: string | null,
  before: string | null,
): Promise<void> {
  await saveInTurn(
    `who does ${bookingId}`,
    { staffId },
    () => assignStaffToBooking(bookingId, staffId),
    async () => ((await getBookingById(bookingId)).performerStaffId ?? null) === staffId,
    staffId === before,
  );
}

// The team member's side

export const getMyInvites = async (): Promise<StaffInvite[]> =>
  answerRecords(await apiClient.get(`${STAFF}/my-invites`), staffInviteRecord);

export const getMyTeams = async (): Promise<StaffTeam[]> =>
  answerRecords(await apiClient.get(`${STAFF}/my-teams`), staffTeamRecord);

/** In the order in which they should be done. */
export const getMyAssignedJobs = async (): Promise<StaffAssignedJob[]> =>
  answerRecords(await apiClient.get(`${STAFF}/my-jobs`), staffAssignedJobRecord);

type StaffSession = { accessToken: string; refreshToken: string };

/** Makes the account a team member's: the answer is its new session. */
async function acceptInvite(staffId: string): Promise<StaffSession> {
  const answer = await apiClient.post(`${STAFF}/accept/${pathSegment(staffId)}`, {});
  const { accessToken, refreshToken } = answerRecord(answer, staffSessionRecord);
  return { accessToken, refreshToken };
}

async function declineInvite(staffId: string): Promise<void> {
  await apiClient.post(`${STAFF}/invites/${pathSegment(staffId)}/decline`, {});
}

async function leaveTeam(staffId: string): Promise<LeaveTeamResult> {
  const answer = await apiClient.post(`${STAFF}/my-teams/${pathSegment(staffId)}/leave`, {});
  return answerExtra(answer, leaveTeamRecord) ?? {};
}

// The same for a press that must not fail when only its answer was lost. The new tokens were in it: the app then renews the
// session, which tells the account's new role too.

async function isMemberOf(staffId: string): Promise<boolean> {
  const teams = await getMyTeams().catch((error: unknown) => {
    // Teams are closed to whoever has none.
    if (isGoneError(error)) return [];
    throw error;
  });
  return teams.some((team) => team.staffId === staffId && team.status !== 'deactivated');
}

/** The new session; null where it is renewed already. */
export async function joinTeam(staffId: string): Promise<StaffSession | null> {
  const joined = await sendOrCheck(
    () => acceptInvite(staffId),
    () => isMemberOf(staffId),
  );
  if (typeof joined === 'object') return joined;
  await refreshAuthSession();
  return null;
}

export async function refuseInvite(staffId: string): Promise<void> {
  await sendOrCheck(
    () => declineInvite(staffId),
    async () => !(await getMyInvites()).some((invite) => invite.staffId === staffId),
  );
}

/** The new session, as far as there is one; empty where it is renewed already. */
export async function quitTeam(staffId: string): Promise<LeaveTeamResult> {
  const left = await sendOrCheck(
    () => leaveTeam(staffId),
    async () => !(await isMemberOf(staffId)),
  );
  if (typeof left === 'object') return left;
  await refreshAuthSession();
  return {};
}
