import type {
  ClientDetail,
  FollowUpReminder,
  ProviderClient,
} from '@/services/provider/provider-tools.types';

import { type BookingRecord, isCancelled, isPaid, isWorkDone } from './bookings';
import { notFound } from './routes';
import type { ProviderRecord } from './providers';
import type { World } from './world';

/** What a Service Provider noted about a customer. */
export interface NoteRecord {
  id: string;
  customerId: string;
  body: string;
}

export interface ReminderRecord {
  id: string;
  /** None for a reminder that is about nobody. */
  customerId: string | null;
  title: string;
  /** "YYYY-MM-DD" */
  dueDate: string;
  status: 'pending' | 'done';
}

/** The jobs that a Service Provider was booked for, the latest first. */
const jobsOf = (world: World, { userId }: ProviderRecord): BookingRecord[] =>
  [...world.bookings.values()]
    .filter(
      (booking) => booking.providerUserId === userId && (isPaid(booking) || isCancelled(booking)),
    )
    .sort((one, other) => other.createdAt.localeCompare(one.createdAt));

/** Who booked more than once comes first. */
export function clientsOf(world: World, provider: ProviderRecord): ProviderClient[] {
  const jobs = jobsOf(world, provider);
  const clients = [...new Set(jobs.map(({ customerId }) => customerId))].map((customerId) => {
    const own = jobs.filter((job) => job.customerId === customerId);
    const done = own.filter(isWorkDone);
    return {
      customerId,
      customerName: own[0]?.customerName ?? '',
      jobCount: own.length,
      completedCount: done.length,
      totalJobValue: own.reduce((sum, { servicePrice }) => sum + (servicePrice ?? 0), 0),
      lastJobAt: done[0]?.completedAt ?? null,
    };
  });
  return clients.sort((one, other) => Number(other.jobCount > 1) - Number(one.jobCount > 1));
}

export function clientOf(world: World, provider: ProviderRecord, customerId: string): ClientDetail {
  const jobs = jobsOf(world, provider).filter((job) => job.customerId === customerId);
  if (jobs.length === 0) throw notFound('Client');
  const isAbout = (item: { customerId: string | null }) => item.customerId === customerId;
  return {
    customerName: jobs[0]?.customerName ?? '',
    bookings: jobs.map(({ id, status, servicePrice, categoryName, createdAt }) => ({
      id,
      status,
      servicePrice,
      categoryName,
      createdAt,
    })),
    notes: provider.clientNotes.filter(isAbout),
    reminders: remindersOf(world, provider).filter(isAbout),
  };
}

/** The next one that is due comes first, and those that are done last. */
export const remindersOf = (
  world: World,
  provider: ProviderRecord,
): (FollowUpReminder & ReminderRecord)[] =>
  provider.reminders
    .map((reminder) => ({
      ...reminder,
      customerName:
        jobsOf(world, provider).find(({ customerId }) => customerId === reminder.customerId)
          ?.customerName ?? null,
    }))
    .sort(
      (one, other) =>
        other.status.localeCompare(one.status) || one.dueDate.localeCompare(other.dueDate),
    );
