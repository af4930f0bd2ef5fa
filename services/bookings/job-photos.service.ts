import {
  type BookingPhoto,
  type BookingPhotoType,
  listBookingPhotos,
  uploadBookingPhoto,
  uploadSignature,
} from '@/services/bookings/booking-photos.service';
import { getBookingProofSummary } from '@/services/bookings/booking-proof-summary.service';
import { heldBefore, sendOrFind } from '@/services/http/send-or-find';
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
    // Nothing goes up before it is read: what arrives unheard couldn't be told from the earlier ones.
    const held = (known ??= new Set((await list()).map(({ id }) => id)));
    const photo = await sendOrFind<BookingPhoto, BookingPhoto>({
      what: `photo ${bookingId} ${photoType} ${uri}`,
      send: () => uploadBookingPhoto({ uri, bookingId, photoType }),
      find: async () => {
        const isNew = ({ id, uploadedByRole }: BookingPhoto) =>
          !held.has(id) && uploadedByRole !== 'customer';
        return (await list()).find(isNew) ?? null;
      },
    });
    held.add(photo.id);
    return photo;
  }
  return (uri: string) => inTurn(() => upload(uri));
}

/** The customer accepts the work on the phone of whoever did it. */
export async function uploadAcceptance(bookingId: string, uri: string): Promise<void> {
  const count = async () => (await getBookingProofSummary(bookingId)).signatures.records.length;
  const press = `signature ${bookingId} beside `;
  const before = await heldBefore(press, async () => String(await count()));
  await sendOrFind<unknown, boolean>({
    what: press + before,
    send: () => uploadSignature({ uri, bookingId, signatureType: 'customer_acceptance' }),
    find: async () => (await count()) > Number(before),
  });
}
