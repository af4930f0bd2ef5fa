import { randomUUID } from 'node:crypto';

import type { BookingPhotoType } from '@/services/bookings/booking-photos.service';

import { proofSummary, workOf } from '../../job-work';
import { ACCEPTED_TYPES } from '../../media';
import { readForm } from '../../multipart';
import { type Call, Refusal, type Routes } from '../../routes';
import { filesOf, keepFile } from '../media/media';
import { bookingOf } from '../requests';

const PHOTO_TYPES: BookingPhotoType[] = ['before', 'during', 'after', 'issue', 'checklist'];

const fieldOf = (call: Call, name: string): string | undefined =>
  readForm(call.body, call.headers['content-type'])
    .find((part) => part.name === name)
    ?.bytes.toString();

export const workRecordRoutes: Routes = {
  'GET /bookings/:id/proof-summary': (call) => ({
    data: proofSummary(call.world, bookingOf(call)),
  }),

  'POST /uploads/booking-photo': (call) => {
    const booking = bookingOf(call, fieldOf(call, 'bookingId'));
    const photoType = PHOTO_TYPES.find((type) => type === fieldOf(call, 'photoType'));
    if (!photoType) throw new Refusal(400, 'invalid_request', 'Say what the photo shows.');
    const [part] = filesOf(call, 'photo', ACCEPTED_TYPES.photo);
    const isCustomer = booking.customerId === call.account().id;
    const photo = {
      id: randomUUID(),
      storageUrl: part ? keepFile(call, part) : null,
      photoType,
      uploadedByRole: isCustomer ? ('customer' as const) : ('provider' as const),
      uploadedAt: new Date().toISOString(),
    };
    workOf(call.world, booking).photos.push(photo);
    return { status: 201, data: photo };
  },

  'GET /uploads/booking-photo/:id': (call) => {
    const { photos } = workOf(call.world, bookingOf(call));
    const { photoType } = call.query;
    return { data: photos.filter((photo) => !photoType || photo.photoType === photoType) };
  },

  'POST /uploads/booking-signature': (call) => {
    call.account();
    const [part] = filesOf(call, 'signature', ['image/png']);
    const signature = {
      id: randomUUID(),
      signatureType: fieldOf(call, 'signatureType') ?? '',
      storageUrl: part ? keepFile(call, part) : '',
    };
    const bookingId = fieldOf(call, 'bookingId');
    if (bookingId) workOf(call.world, bookingOf(call, bookingId)).signatures.push(signature);
    return { status: 201, data: signature };
  },
};
