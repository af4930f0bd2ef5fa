import type { BookingStatus } from '@/services/bookings/booking.types';
import {
  givenText,
  givenWord,
  id,
  lazy,
  maybe,
  number,
  record,
  type RecordOf,
  text,
} from '@/utils/record-fields';

/** `invited` with an account behind it: the back office has sent the membership back to the Service Provider. */
const membershipStatus = () =>
  givenWord<'invited' | 'pending_review' | 'approved' | 'rejected' | 'suspended' | 'deactivated'>();

/** Somebody of the signed-in Service Provider's team. */
export const staffMemberRecord = lazy(() =>
  record({
    /** The membership's, by which a booking names who does the job. */
    id: id(),
    /** None until the invitation is accepted. */
    userId: text(),
    userName: text(),
    roleTitle: text(),
    status: membershipStatus(),
    invitePhone: text(),
    inviteEmail: text(),
    inviteExpiresAt: text(),
    adminDecisionReason: text(),
    performance: maybe(record({ averageRating: number(), totalReviews: number() })),
  }),
);
export type StaffMember = RecordOf<typeof staffMemberRecord>;

/** An invitation for the signed-in account. */
export const staffInviteRecord = lazy(() =>
  record({ staffId: id(), providerBusinessName: givenText(), roleTitle: text() }),
);
export type StaffInvite = RecordOf<typeof staffInviteRecord>;

/** A team that the signed-in account belongs to. */
export const staffTeamRecord = lazy(() =>
  record({
    staffId: id(),
    providerBusinessName: givenText(),
    status: membershipStatus(),
    roleTitle: text(),
    adminDecisionReason: text(),
  }),
);
export type StaffTeam = RecordOf<typeof staffTeamRecord>;

/** A job that the signed-in team member was given. */
export const staffAssignedJobRecord = lazy(() =>
  record({
    /** The booking's. */
    id: id(),
    status: givenWord<BookingStatus>(),
    serviceName: text(),
    customerName: text(),
    providerBusinessName: text(),
    scheduledAt: text(),
    address: text(),
    barangay: text(),
    city: text(),
  }),
);
export type StaffAssignedJob = RecordOf<typeof staffAssignedJobRecord>;

export const staffSessionRecord = lazy(() => record({ accessToken: id(), refreshToken: id() }));

/** The account's session from then on, and its role: it may be a customer's again. */
export const leaveTeamRecord = lazy(() =>
  record({ accessToken: text(), refreshToken: text(), role: text() }),
);
export type LeaveTeamResult = Partial<RecordOf<typeof leaveTeamRecord>>;
