import type { StaffMember } from '@/services/staff/staff.types';

import { SEEDED_ACCOUNTS } from './accounts';
import { fullName } from './bookings';
import { idOf } from './ids';
import { displayName } from './providers';
import { notFound } from './routes';
import type { Account, World } from './world';

/** Somebody's place in the team of a Service Provider, from the invitation on. */
export interface Membership {
  id: string;
  providerUserId: string;
  /** None until the invitation is accepted. */
  userId: string | null;
  phone: string | null;
  email: string | null;
  roleTitle: string | null;
  status: StaffMember['status'];
  /** Why the back office sent the membership back, or turned it down. */
  reason?: string;
  expiresAt?: string;
}

/** Joel works for Ramon; Grace would like to have him too, and Liza. */
export function seedTeams({ providers }: World): Membership[] {
  const { customer, provider, staff } = SEEDED_ACCOUNTS;
  const grace = providers.find(({ personName }) => personName === 'Grace Alcantara');
  const invited = [staff, customer].map(({ phone }) => ({
    id: idOf('membership', phone),
    providerUserId: grace?.userId ?? '',
    userId: null,
    phone,
    email: null,
    roleTitle: 'Cleaner',
    status: 'invited' as const,
  }));
  const joel: Membership = {
    id: idOf('membership', 'joel'),
    providerUserId: provider.id,
    userId: staff.id,
    phone: staff.phone,
    email: null,
    roleTitle: 'Aircon technician',
    status: 'approved',
  };
  return [joel, ...invited];
}

export const businessOf = (world: World, userId: string | null | undefined): string => {
  const provider = world.providers.find((one) => one.userId === userId);
  return provider ? displayName(provider) : '';
};

/** Invitations that this account can answer. */
export const invitationsOf = ({ memberships }: World, { phone, email }: Account): Membership[] =>
  memberships.filter(
    (one) =>
      one.status === 'invited' &&
      one.userId === null &&
      ((one.phone !== null && one.phone === phone) || (one.email !== null && one.email === email)),
  );

export const teamsOf = ({ memberships }: World, { id }: Account): Membership[] =>
  memberships.filter(({ userId, status }) => userId === id && status !== 'deactivated');

/** A member as the Service Provider sees them. */
export function shownMember(world: World, member: Membership): StaffMember {
  const account = world.accounts.get(member.userId ?? '');
  const { id, userId, roleTitle, status, phone, email } = member;
  const ratings = world.providers
    .flatMap(({ reviews }) => reviews)
    .filter(({ bookingId }) => world.bookings.get(bookingId ?? '')?.performerStaffId === id)
    .map(({ rating }) => rating);
  return {
    id,
    userId,
    userName: account ? fullName(account) : null,
    roleTitle,
    status,
    invitePhone: phone,
    inviteEmail: email,
    inviteExpiresAt: member.expiresAt,
    adminDecisionReason: member.reason,
    performance: {
      totalReviews: ratings.length,
      averageRating: ratings.reduce((sum, rating) => sum + rating, 0) / (ratings.length || 1),
    },
  };
}

/** Takes somebody out of a team, and its jobs out of their sight. Whoever has no team left is a customer again. */
export function endMembership(world: World, member: Membership): void {
  member.status = 'deactivated';
  for (const booking of world.bookings.values())
    if (booking.performerStaffId === member.id) booking.performerUserId = null;
  const account = world.accounts.get(member.userId ?? '');
  if (account && teamsOf(world, account).length === 0) account.role = 'customer';
}

export const tellProvider = (
  world: World,
  { providerUserId, userId, roleTitle }: Membership,
  type: string,
  title: string,
): void => {
  const account = world.accounts.get(userId ?? '');
  world.notify(providerUserId, type, title, (account && fullName(account)) || roleTitle || '');
};

type Decision = { decision: 'approve' | 'return' | 'reject'; reason?: string };

/** What the back office says to a new team member, and tells both sides. */
export function decideMembership(
  world: World,
  staffId: string,
  { decision, reason = '' }: Decision,
): void {
  const member = world.memberships.find(({ id }) => id === staffId);
  if (!member?.userId) throw notFound('Team member');
  const [status, toMember, title, toProvider] = DECISIONS[decision];
  Object.assign(member, { status, reason: reason || undefined });
  world.notify(member.userId, toMember, title, reason);
  tellProvider(world, member, toProvider, title);
}

const DECISIONS = {
  approve: ['approved', 'team_member_approved', 'Approved for the team', 'provider_staff_approved'],
  return: ['invited', 'team_member_sent_back', 'Something is missing', 'provider_staff_rejected'],
  reject: ['rejected', 'team_member_rejected', 'Not approved', 'provider_staff_rejected'],
} as const;
