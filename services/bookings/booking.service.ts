/** Bookings as both sides read them: new ones, dispatch offers, extra work and disputes. */
import { z } from 'zod';

import type {
  Booking,
  ChangeOrder,
  ChangeOrderLimits,
  DisputeCase,
  DisputePage,
  IntakeField,
  NewBooking,
  NewChangeOrder,
  NewDispute,
  NewJobRequest,
} from '@/services/bookings/booking.types';
import { apiClient } from '@/services/http/api-client.service';
import { answerData, answerList, withReadableTexts } from '@/services/http/service-answer';
import { pathSegment } from '@/utils/path-segment';
import { fieldsOf, isFilled, readRecords } from '@/utils/records';

export * from '@/services/bookings/booking.types';

const BOOKINGS = '/api/v1/bookings';
const DISPUTES = '/api/v1/disputes';

const bookingPath = (id: string) => `${BOOKINGS}/${pathSegment(id)}`;
const offerPath = (offerId: string) => `${BOOKINGS}/offers/${pathSegment(offerId)}`;
const changeOrderPath = (id: string) => `${BOOKINGS}/change-orders/${pathSegment(id)}`;

export const createJobRequest = async (request: NewJobRequest): Promise<Booking> =>
  answerData(await apiClient.post(`${BOOKINGS}/job-request`, request));

export const createBooking = async (booking: NewBooking): Promise<Booking> =>
  answerData(await apiClient.post(BOOKINGS, booking));

const SHOWN_TEXTS = [
  'serviceName',
  'categoryName',
  'providerName',
  'providerDisplayName',
  'providerPersonName',
  'description',
  'address',
  'barangay',
  'city',
  'province',
] as const;

const readable = (booking: Booking): Booking => withReadableTexts(booking, SHOWN_TEXTS);

export const getBookingById = async (id: string): Promise<Booking> =>
  readable(answerData(await apiClient.get(bookingPath(id))));

async function listBookings(status: 'active' | 'completed', pageSize: number): Promise<Booking[]> {
  const response = await apiClient.get(BOOKINGS, { params: { status, page: 1, pageSize } });
  return answerList<Booking>(response)
    .filter(({ id }) => isFilled(id))
    .map(readable);
}

export const getActiveBookings = (): Promise<Booking[]> => listBookings('active', 5);

export const getRecentBookings = (pageSize = 3): Promise<Booking[]> =>
  listBookings('completed', pageSize);

export async function cancelUnpaidBooking(id: string, cancellationReason?: string): Promise<void> {
  await apiClient.patch(
    `${bookingPath(id)}/cancel-unpaid`,
    cancellationReason ? { cancellationReason } : undefined,
  );
}

const text = z.string().nullish().catch(null);

const intakeFieldSchema: z.ZodType<IntakeField> = z.object({
  id: z.string().catch(''),
  fieldKey: z.string(),
  label: z.string(),
  helpText: text,
  fieldType: z.enum(['number', 'text', 'choice', 'boolean']).catch('text'),
  /** Without any that can be read, the question is answered in words. */
  options: z.array(z.string()).nullish().catch(null),
  unit: text,
  placeholder: text,
  isRequired: z.boolean().nullish().catch(null),
});

export async function getSubcategoryIntakeFields(subcategoryId: string): Promise<IntakeField[]> {
  const path = `/api/v1/catalog/subcategories/${pathSegment(subcategoryId)}/intake-fields`;
  return readRecords(intakeFieldSchema, answerList(await apiClient.get(path)));
}

// Offers of new jobs to a Service Provider

/** `booking_id` is the booking that the Service Provider now has. */
export const acceptOffer = async (
  offerId: string,
): Promise<{ booking_id?: string | null } | null | undefined> =>
  answerData(await apiClient.post(`${offerPath(offerId)}/accept`));

export const declineOffer = async (offerId: string, reason = 'Not available'): Promise<unknown> =>
  answerData(await apiClient.post(`${offerPath(offerId)}/decline`, { reason }));

// Extra work

export const createChangeOrder = async (
  bookingId: string,
  order: NewChangeOrder,
): Promise<ChangeOrder> =>
  answerData(await apiClient.post(`${bookingPath(bookingId)}/change-orders`, order));

export const getChangeOrderLimits = async (bookingId: string): Promise<ChangeOrderLimits> =>
  answerData(await apiClient.get(`${bookingPath(bookingId)}/change-order-limits`));

export const getChangeOrders = async (bookingId: string): Promise<ChangeOrder[]> =>
  answerList(await apiClient.get(`${bookingPath(bookingId)}/change-orders`));

export const respondToChangeOrder = async (
  changeOrderId: string,
  approved: boolean,
): Promise<ChangeOrder> =>
  answerData(await apiClient.post(`${changeOrderPath(changeOrderId)}/respond`, { approved }));

export const deferChangeOrderPayment = async (changeOrderId: string): Promise<ChangeOrder> =>
  answerData(await apiClient.post(`${changeOrderPath(changeOrderId)}/pay-later`));

export const payChangeOrder = async (
  changeOrderId: string,
  paymentMethod: 'wallet',
): Promise<ChangeOrder> =>
  answerData(await apiClient.post(`${changeOrderPath(changeOrderId)}/pay`, { paymentMethod }));

// Disputes

export const fileDispute = async (dispute: NewDispute): Promise<DisputeCase> =>
  answerData(await apiClient.post(DISPUTES, dispute));

export async function getMyDisputes(
  page = 1,
  pageSize = 20,
  bookingId?: string,
): Promise<DisputePage> {
  const response = await apiClient.get(`${DISPUTES}/my`, { params: { page, pageSize, bookingId } });
  const paging = fieldsOf(response.data?.pagination) as Pick<
    DisputePage,
    'page' | 'total' | 'totalPages'
  >;
  return {
    disputes: answerList(response, 'Could not read the requested dispute page.'),
    page: paging.page,
    total: paging.total,
    totalPages: paging.totalPages,
  };
}

export const getDisputeById = async (id: string): Promise<DisputeCase> =>
  answerData(await apiClient.get(`${DISPUTES}/${pathSegment(id)}`));

export const respondToDispute = async (
  id: string,
  answer: { response: string; action: 'contest' },
): Promise<unknown> =>
  answerData(await apiClient.post(`${DISPUTES}/${pathSegment(id)}/provider-response`, answer));
