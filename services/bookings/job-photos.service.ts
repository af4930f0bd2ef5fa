import {
  type BookingPhoto,
  type BookingPhotoType,
  listBookingPhotos,
  uploadBookingPhoto,
  uploadSignature,
} from '@/services/bookings/booking-photos.service';
import { getBookingProofSummary } from '@/services/bookings/booking-proof-summary.service';
import { sendOrFind } from '@/services/http/send-or-find';
import { newTurns } from '@/utils/in-turn';

/**
 * For the photos that one screen adds to a job. They go up one after another, each once: when the answer to one is lost, the
 * only photo that is new on the service is that one.
 */
export function jobPhotoUploader(bookingId: string, photoType: BookingPhotoType) {
  const list = () => listBookingPhotos(bookingId, photoType);
  const inTurn = newTurns();
  let known: Set<string> | null = null;

  async function upload(uri: string): Promise<BookingPhoto> {
    known ??= await list().then(
      (photos) => new Set(photos.map(({ id }) => id)),
      () => null,
    );
    const photo = await sendOrFind<BookingPhoto, BookingPhoto>({
      what: `photo ${bookingId} ${photoType} ${uri}`,
      send: () => uploadBookingPhoto({ uri, bookingId, photoType }),
      find: async () => {
        const isNew = ({ id, uploadedByRole }: BookingPhoto) =>
          known !== null && !known.has(id) && uploadedByRole !== 'customer';
        return (await list()).find(isNew) ?? null;
      },
    });
    known?.add(photo.id);
    return photo;
  }
  return (uri: string) => inTurn(() => upload(uri));
}

/** The customer accepts the work on the phone of whoever did it. */
export async function uploadAcceptance(bookingId: string, uri: string): Promise<void> {
  const count = async () => (await getBookingProofSummary(bookingId)).signatures.records.length;
  const before = await count().catch(() => null);
  await sendOrFind<unknown, boolean>({
    what: `signature ${bookingId} ${uri}`,
    send: () => uploadSignature({ uri, bookingId, signatureType: 'customer_acceptance' }),
    find: async () => before !== null && (await count()) > before,
  });
}
