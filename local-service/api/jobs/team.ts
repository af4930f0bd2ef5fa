import { z } from 'zod';

import { SEEDED_ACCOUNTS } from '../../accounts';
import { fullName, tellBoth } from '../../bookings';
import { notFound, type Routes } from '../../routes';
import type { World } from '../../world';
import { bookingOf } from '../requests';

/** The seeded team member works for the seeded Service Provider. */
const teamOf = (world: World, providerUserId: string) => {
  const account = world.accounts.get(SEEDED_ACCOUNTS.staff.id);
  return account && providerUserId === SEEDED_ACCOUNTS.provider.id
    ? [
        {
          id: account.id,
          userId: account.id,
          userName: fullName(account),
          roleTitle: 'Aircon technician',
          status: 'approved',
        },
      ]
    : [];
};

/** A Service Provider's team, and who of it does a job. */
export const teamRoutes: Routes = {
  'GET /providers/staff': (call) => ({ data: teamOf(call.world, call.account().id) }),

  'POST /providers/bookings/:id/assign-staff': (call) => {
    const booking = bookingOf(call);
    const { staffId } = call.read(z.object({ staffId: z.string().nullable() }));
    if (staffId && !teamOf(call.world, call.account().id).some(({ id }) => id === staffId))
      throw notFound('Team member');
    booking.performerStaffId = staffId;
    tellBoth(call.world, booking);
    return { data: null };
  },
};
