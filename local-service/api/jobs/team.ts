import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import type { BookingStatus } from '@/services/bookings/booking.types';
import type { NewStaffInvite } from '@/services/staff/staff.service';

import { type BookingRecord, isCancelled, notifyOf, shownBooking, tellBoth } from '../../bookings';
import { DAY_MS } from '../../manila';
import { type Call, notFound, Refusal, type Routes } from '../../routes';
import { addTokens } from '../../sessions';
import {
  businessOf,
  endMembership,
  invitationsOf,
  type Membership,
  shownMember,
  teamsOf,
  tellProvider,
} from '../../teams';
import { readToken } from '../../tokens';
import type { Account } from '../../world';
import { bookingOf } from '../requests';

function pick(members: readonly Membership[], id: string | null | undefined): Membership {
  const member = members.find((one) => one.id === id);
  if (!member) throw notFound('Team member');
  return member;
}

const ownTeam = (call: Call): Membership[] => {
  const { id } = call.account();
  return call.world.memberships.filter(
    ({ providerUserId, status }) => providerUserId === id && status !== 'deactivated',
  );
};

/** Tokens that carry the role which the account has now. */
function newTokens(call: Call, account: Account) {
  const session = call.world.sessions.get(sessionIdOf(call));
  return { ...(session && addTokens(call.world, session, account)), role: account.role };
}

const sessionIdOf = ({ headers }: Call): string =>
  readToken((headers.authorization ?? '').replace('Bearer ', ''))?.sid ?? '';

function signOutOthers(call: Call, account: Account): void {
  for (const { id, accountId } of call.world.sessions.values())
    if (accountId === account.id && id !== sessionIdOf(call)) call.world.sessions.delete(id);
}

const contact = z.string().min(1).optional();

const INVITE_DAYS = 14;

/** Somebody who was asked and hasn't answered yet isn't asked again. */
function refuseSecondInvite(team: readonly Membership[], { phone, email }: NewStaffInvite): void {
  const isOut = team.some(
    (one) =>
      one.status === 'invited' &&
      !one.userId &&
      !(Date.parse(one.expiresAt ?? '') < Date.now()) &&
      ((phone && one.phone === phone) || (email && one.email === email)),
  );
  if (isOut) throw new Refusal(409, 'INVITE_EXISTS', 'This person has an open invite already.');
}

/** A Service Provider's team, and who of it does a job. */
const providerSide: Routes = {
  /** Those who left stay on the list: jobs may still be given to them. */
  'GET /providers/staff': (call) => {
    const { id } = call.account();
    const all = call.world.memberships.filter(({ providerUserId }) => providerUserId === id);
    return { data: all.map((member) => shownMember(call.world, member)) };
  },

  'POST /providers/staff': (call) => {
    const { phone, email, roleTitle } = call.read(
      z
        .object({ phone: contact, email: contact, roleTitle: contact })
        .refine((invite) => invite.phone ?? invite.email),
    );
    refuseSecondInvite(ownTeam(call), { phone, email });
    const member: Membership = {
      id: randomUUID(),
      providerUserId: call.account().id,
      userId: null,
      phone: phone ?? null,
      email: email ?? null,
      roleTitle: roleTitle ?? null,
      status: 'invited',
      expiresAt: new Date(Date.now() + INVITE_DAYS * DAY_MS).toISOString(),
    };
    call.world.memberships.push(member);
    const invited = call.world.accountWith(phone ?? email ?? '');
    const business = businessOf(call.world, member.providerUserId);
    if (invited)
      call.world.notify(invited.id, 'team_invite', `${business} invites you`, 'Join the team?');
    return { status: 201, data: shownMember(call.world, member) };
  },

  'DELETE /providers/staff/:id': (call) => {
    endMembership(call.world, pick(ownTeam(call), call.params.id));
    return { data: null };
  },

  'POST /providers/staff/:id/submit': (call) => {
    const member = pick(ownTeam(call), call.params.id);
    if (!member.userId || member.status !== 'invited')
      throw new Refusal(409, 'NOT_SENT_BACK', 'This team member can’t be sent for review now.');
    member.status = 'pending_review';
    return { data: null };
  },

  'POST /providers/bookings/:id/assign-staff': (call) => {
    const { world } = call;
    const booking = bookingOf(call);
    if (booking.providerUserId !== call.account().id) throw notFound('Booking');
    const { staffId } = call.read(z.object({ staffId: z.string().nullable() }));
    const member = staffId === null ? null : pick(ownTeam(call), staffId);
    if (member && member.status !== 'approved')
      throw new Refusal(409, 'STAFF_NOT_APPROVED', 'This team member can’t do jobs yet.');
    const { performerUserId: before } = booking;
    const now = member?.userId ?? null;
    booking.performerStaffId = staffId;
    booking.performerUserId = now;
    tellBoth(world, booking);
    if (now === before) return { data: null };
    if (before) world.emit(before, 'request:updated', { bookingId: booking.id });
    const taken = { type: 'team_job_taken', title: 'Somebody else does this job now' };
    notifyOf(world, booking, before, taken);
    notifyOf(world, booking, now, { type: 'team_job_assigned', title: 'You have a new job' });
    return { data: null };
  },
};

const UNDER_WAY: BookingStatus[] = ['provider_en_route', 'provider_arrived', 'in_progress'];

/** What is under way comes first, then what is still to do, and last what is done. */
const priorityOf = ({ status }: BookingRecord): number =>
  UNDER_WAY.includes(status) ? 0 : status === 'paid' ? 1 : 2;

const startOf = ({ scheduledAt }: BookingRecord): number => Date.parse(scheduledAt ?? '') || 0;

/** Somebody's own invitations, teams and given jobs. */
const memberSide: Routes = {
  'GET /staff/my-invites': (call) => ({
    data: invitationsOf(call.world, call.account()).map(({ id, providerUserId, roleTitle }) => ({
      staffId: id,
      providerBusinessName: businessOf(call.world, providerUserId),
      roleTitle,
    })),
  }),

  'POST /staff/accept/:id': (call) => {
    const account = call.account();
    const member = pick(invitationsOf(call.world, account), call.params.id);
    member.userId = account.id;
    member.status = 'pending_review';
    account.role = 'provider_staff';
    return { data: newTokens(call, account) };
  },

  'POST /staff/invites/:id/decline': (call) => {
    const member = pick(invitationsOf(call.world, call.account()), call.params.id);
    member.status = 'deactivated';
    tellProvider(call.world, member, 'team_invite_declined', 'Your invitation was declined');
    return { data: null };
  },

  'GET /staff/my-teams': (call) => ({
    data: teamsOf(call.world, call.account()).map((member) => ({
      staffId: member.id,
      providerBusinessName: businessOf(call.world, member.providerUserId),
      status: member.status,
      roleTitle: member.roleTitle,
      adminDecisionReason: member.reason,
    })),
  }),

  'POST /staff/my-teams/:id/leave': (call) => {
    const account = call.account();
    const member = pick(teamsOf(call.world, account), call.params.id);
    endMembership(call.world, member);
    tellProvider(call.world, member, 'team_member_left', 'Somebody has left your team');
    signOutOthers(call, account);
    return { data: newTokens(call, account) };
  },

  'GET /staff/my-jobs': (call) => {
    const { id } = call.account();
    const given = [...call.world.bookings.values()]
      .filter((booking) => booking.performerUserId === id && !isCancelled(booking))
      .sort((one, other) => priorityOf(one) - priorityOf(other) || startOf(one) - startOf(other));
    return {
      data: given.map((booking) => ({
        id: booking.id,
        status: booking.status,
        serviceName: booking.serviceName,
        customerName: booking.customerName,
        providerBusinessName: businessOf(call.world, booking.providerUserId),
        scheduledAt: booking.scheduledAt,
        address: shownBooking(call.world, booking, id).address,
        barangay: booking.barangay,
        city: booking.city,
      })),
    };
  },
};

export const teamRoutes: Routes = { ...providerSide, ...memberSide };
