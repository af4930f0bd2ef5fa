import { z } from 'zod';

import { tellBoth } from '../../bookings';
import { isRequired, workOf } from '../../job-work';
import { notFound, Refusal, type Routes } from '../../routes';
import { bookingOf } from '../requests';

/** What is worked through on site. */
export const jobChecklistRoutes: Routes = {
  'GET /jobs/:id/checklist': (call) => {
    const work = workOf(call.world, bookingOf(call));
    work.isChecklistOpen = true;
    const photoUrls = new Map(work.photos.map(({ id, storageUrl }) => [id, storageUrl]));
    return {
      data: {
        sections: [
          {
            id: 'work',
            title: 'On site',
            items: work.checklist.map((item) => ({
              id: item.id,
              title: item.title,
              isCompleted: item.completed,
              completedAt: item.completedAt,
              photoId: item.photoId,
              photoUrl: photoUrls.get(item.photoId ?? '') ?? null,
              photoRequired: item.photoRequired,
              isRequired: isRequired(item),
            })),
          },
        ],
      },
    };
  },

  'PATCH /jobs/:id/checklist/items/:itemId': (call) => {
    const booking = bookingOf(call);
    if (booking.customerId === call.account().id) throw notFound('Booking');
    const item = workOf(call.world, booking).checklist.find(({ id }) => id === call.params.itemId);
    if (!item) throw notFound('Item');
    if (booking.status !== 'provider_arrived' && booking.status !== 'in_progress')
      throw new Refusal(409, 'CHECKLIST_LOCKED', 'The checklist can no longer change.');
    const asked = call.read(z.object({ completed: z.boolean(), photoId: z.string().optional() }));
    item.completed = asked.completed;
    item.completedAt = asked.completed ? new Date().toISOString() : null;
    item.photoId = asked.photoId ?? item.photoId;
    tellBoth(call.world, booking);
    return { data: null };
  },
};
