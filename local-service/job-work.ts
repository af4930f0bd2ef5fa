import type { BookingPhoto } from '@/services/bookings/booking-photos.service';
import type {
  BookingProofSummary,
  ChecklistItem,
} from '@/services/bookings/booking-proof-summary.service';
import type { RescheduleRequest } from '@/services/bookings/job-day.service';
import type { CustomerReview, Review } from '@/services/bookings/reviews.service';
import type { Tip } from '@/services/bookings/tips.service';

import { type BookingRecord, isCancelled, isWorkDone } from './bookings';
import { idOf } from './ids';
import type { World } from './world';

const AFTER_PHOTOS_NEEDED = 2;

const CHECKLIST = [
  'Cover the floor and the furniture',
  'Check the work with the customer before starting',
  'Do the work',
  'Test that everything works',
  'Clean up and take the rubbish along',
];
const PHOTO_ITEM = 'Test that everything works';
const OPTIONAL_ITEM = 'Clean up and take the rubbish along';
export const isRequired = ({ title }: ChecklistItem) => title !== OPTIONAL_ITEM;

const PHOTOS = [
  ['before', 'before'],
  ['before', 'before, from the door'],
  ['during', 'under way'],
  ['after', 'after'],
  ['after', 'after, from the door'],
] as const;

type WorkItem = ChecklistItem & { photoId: string | null; completedAt: string | null };

export type RescheduleRecord = RescheduleRequest & { bookingId: string };

/** What was done on a booked job, and what both sides said of it. */
export interface JobWork {
  photos: BookingPhoto[];
  signatures: { id: string; signatureType: string; storageUrl: string }[];
  checklist: WorkItem[];
  /** It is made for a job when somebody first asks for it. */
  isChecklistOpen: boolean;
  completionNotes: string | null;
  /** The customer's review of the job, and the Service Provider's of the customer. */
  review: Review | null;
  customerReview: CustomerReview | null;
  tips: Tip[];
}

/** A job that is over before anybody looked at it was done by the book. */
export function workOf(world: World, booking: BookingRecord): JobWork {
  const known = world.jobWork.get(booking.id);
  if (known) return known;
  const isDone = isWorkDone(booking);
  const work: JobWork = {
    photos: isDone
      ? PHOTOS.map(([photoType, name]) => ({
          id: idOf('job photo', booking.id, name),
          storageUrl: `/api/v1/pictures/${encodeURIComponent(
            `${booking.categoryName} ${booking.serviceName} ${booking.id} ${name}`,
          )}`,
          photoType,
          uploadedByRole: 'provider',
          uploadedAt: booking.completedAt,
        }))
      : [],
    signatures: [],
    checklist: CHECKLIST.map((title) => ({
      id: idOf('checklist', booking.id, title),
      title,
      completed: isDone,
      completedAt: isDone ? (booking.completedAt ?? null) : null,
      photoRequired: title === PHOTO_ITEM,
      photoId: null,
    })),
    isChecklistOpen: isDone,
    completionNotes: isDone
      ? 'Everything is tested and works. Please write to me if anything comes up.'
      : null,
    review: null,
    customerReview: null,
    tips: [],
  };
  world.jobWork.set(booking.id, work);
  return work;
}

function stageOf(booking: BookingRecord): BookingProofSummary['readiness']['stage'] {
  if (isCancelled(booking)) return 'cancelled';
  if (booking.status === 'disputed') return 'disputed';
  if (booking.status === 'completed_by_provider') return 'provider_submitted';
  return isWorkDone(booking) || booking.status === 'resolved'
    ? 'customer_confirmed'
    : 'in_progress';
}

export function proofSummary(world: World, booking: BookingRecord): BookingProofSummary {
  const { photos, signatures, checklist, isChecklistOpen, completionNotes } = workOf(
    world,
    booking,
  );
  const required = checklist.filter(isRequired);
  const after = photos.filter(
    ({ photoType, uploadedByRole }) => photoType === 'after' && uploadedByRole === 'provider',
  );
  const isReady = after.length >= AFTER_PHOTOS_NEEDED;
  const dispute = world.disputes.find(({ bookingId }) => bookingId === booking.id);
  return {
    booking: { completionNotes },
    readiness: {
      stage: stageOf(booking),
      readyForProviderCompletion: isReady,
      afterPhotosRequired: AFTER_PHOTOS_NEEDED,
      blockers: isReady
        ? []
        : [
            {
              code: 'after_photos',
              message: `Add ${AFTER_PHOTOS_NEEDED} photos of the done work.`,
            },
          ],
    },
    photos: photos.map(({ photoType, uploadedByRole }) => ({
      source: 'canonical',
      photoType,
      uploadedByRole,
    })),
    signatures: { records: signatures },
    changeOrders: world.changeOrders.filter(({ bookingId }) => bookingId === booking.id),
    communications: {},
    checklist: isChecklistOpen
      ? {
          complete: required.every(({ completed }) => completed),
          items: checklist,
          requiredItems: required.length,
          completedRequiredItems: required.filter(({ completed }) => completed).length,
        }
      : null,
    dispute: dispute ? { type: dispute.type, status: dispute.status } : null,
  };
}
