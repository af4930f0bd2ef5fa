import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import { clientOf, clientsOf, remindersOf } from '../../clients';
import { manilaDay } from '../../manila';
import { notFound, removeFrom, type Routes } from '../../routes';
import { selfOf } from './provider-self';

const Note = z.strictObject({ body: z.string().trim().min(1).max(4000) });

const Reminder = z.strictObject({
  title: z.string().trim().min(1).max(200),
  dueDate: z.iso.date().refine((day) => day >= manilaDay()),
  customerId: z.string().optional(),
});

/** The customers whom a Service Provider works for, with notes and reminders. */
export const clientRoutes: Routes = {
  'GET /providers/me/clients': (call) => ({ data: clientsOf(call.world, selfOf(call)) }),

  'GET /providers/me/clients/:id': (call) => ({
    data: clientOf(call.world, selfOf(call), call.params.id ?? ''),
  }),

  'POST /providers/me/clients/:id/notes': (call) => {
    const provider = selfOf(call);
    const customerId = call.params.id ?? '';
    clientOf(call.world, provider, customerId);
    const note = { id: randomUUID(), customerId, ...call.read(Note) };
    provider.clientNotes.push(note);
    return { status: 201, data: note };
  },

  'DELETE /providers/me/client-notes/:id': (call) =>
    removeFrom(selfOf(call).clientNotes, call.params.id, 'Note'),

  'GET /providers/me/reminders': (call) => {
    const { status } = call.query;
    const all = remindersOf(call.world, selfOf(call));
    return { data: status ? all.filter((reminder) => reminder.status === status) : all };
  },

  'POST /providers/me/reminders': (call) => {
    const provider = selfOf(call);
    const { customerId = null, ...asked } = call.read(Reminder);
    if (customerId) clientOf(call.world, provider, customerId);
    const reminder = { id: randomUUID(), customerId, ...asked, status: 'pending' as const };
    provider.reminders.push(reminder);
    return { status: 201, data: reminder };
  },

  'PATCH /providers/me/reminders/:id/done': (call) => {
    const reminder = selfOf(call).reminders.find(({ id }) => id === call.params.id);
    if (!reminder) throw notFound('Reminder');
    reminder.status = 'done';
    return { data: reminder };
  },

  'DELETE /providers/me/reminders/:id': (call) =>
    removeFrom(selfOf(call).reminders, call.params.id, 'Reminder'),
};
