import { fieldsOf } from '@/utils/records';

/** What a customer is about to ask for, and how it is filled from what they have asked for or saved before. */

type IntakeAnswer = string | number | boolean;

/** What a request made again carries over from the earlier booking. Amounts in centavos. */
interface RequestPrefill {
  fromBookingId: string;
  description: string;
  budgetMin?: number;
  budgetMax?: number;
  budgetUnknown?: true;
  intakeAnswers?: Record<string, IntakeAnswer>;
  preferredDate?: string;
  preferredWindow?: string;
}

export interface CategoryPhoto {
  photoUrl?: string | null;
  photoCredit?: { alt?: string } | null;
}

export interface ChosenAddon {
  id: string;
  name: string;
  price: number;
}

export interface RequestAddress {
  address: string | null;
  barangay: string | null;
  city: string | null;
  province: string | null;
  latitude: number | null;
  longitude: number | null;
  savedAddressId: string | null;
}

export interface RequestDraft extends RequestAddress {
  categoryId: string | null;
  categoryName: string | null;
  categorySlug: string | null;
  categoryPhoto?: CategoryPhoto;
  subcategoryId: string | null;
  subcategoryName: string | null;
  serviceDescription: string;
  pricingType: string | null;
  basePrice: number;
  isHourly: boolean;
  hourlyRate: number;
  estimatedHours: number;
  maxEstimatedHours: number;
  addons: ChosenAddon[];
  scheduledDate: string | null;
  scheduledTime: string | null;
  description: string;
  /** Whether the description is the catalogue's suggested opening rather than the customer's own words. */
  descriptionFromCatalog?: boolean;
  paymentMethod: string | null;
  requestPrefill: RequestPrefill | null;
}

export const NO_ADDRESS = {
  address: null,
  barangay: null,
  city: null,
  province: null,
  latitude: null,
  longitude: null,
  savedAddressId: null,
};

export const EMPTY_REQUEST_DRAFT: RequestDraft = {
  categoryId: null,
  categoryName: null,
  categorySlug: null,
  subcategoryId: null,
  subcategoryName: null,
  serviceDescription: '',
  pricingType: null,
  basePrice: 0,
  isHourly: false,
  hourlyRate: 0,
  estimatedHours: 1,
  maxEstimatedHours: 8,
  addons: [],
  scheduledDate: null,
  scheduledTime: null,
  ...NO_ADDRESS,
  description: '',
  paymentMethod: null,
  requestPrefill: null,
};

type ReadFields<Key extends string> = { id: string } & Partial<Record<Key, unknown>>;

/** An earlier booking, as far as a new request reads it. Its fields are checked here. */
export type EarlierBooking = ReadFields<
  | 'categoryId'
  | 'categoryName'
  | 'serviceName'
  | 'subcategoryId'
  | 'description'
  | 'address'
  | 'barangay'
  | 'city'
  | 'province'
  | 'latitude'
  | 'longitude'
  | 'budgetMin'
  | 'budgetMax'
  | 'budgetUnknown'
  | 'intakeAnswers'
  | 'preferredDate'
  | 'preferredWindow'
>;

export type PickedSavedAddress = ReadFields<
  'fullAddress' | 'barangay' | 'city' | 'province' | 'latitude' | 'longitude'
>;

const readText = (value: unknown): string | null =>
  (typeof value === 'string' && value.trim()) || null;

function readNumber(value: unknown): number | null {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

function readBudget(value: unknown): number | undefined {
  const centavos = Math.round(readNumber(value) ?? 0);
  return centavos > 0 ? centavos : undefined;
}

function readAnswers(value: unknown): Record<string, IntakeAnswer> | undefined {
  const kept = Object.entries(fieldsOf(value)).filter(
    (entry): entry is [string, IntakeAnswer] =>
      readText(entry[1]) !== null || Number.isFinite(entry[1]) || typeof entry[1] === 'boolean',
  );
  return kept.length > 0 ? Object.fromEntries(kept) : undefined;
}

export interface PrefillOptions {
  /** Keeps the day and time that were asked for: the request is changed rather than made anew. */
  preserveSchedule?: boolean;
}

function buildPrefill(
  booking: EarlierBooking,
  { preserveSchedule }: PrefillOptions,
): RequestPrefill {
  const prefill: RequestPrefill = {
    fromBookingId: booking.id,
    description: readText(booking.description) ?? '',
  };
  if (booking.budgetUnknown === true) {
    prefill.budgetUnknown = true;
  } else {
    const [budgetMin, budgetMax] = [readBudget(booking.budgetMin), readBudget(booking.budgetMax)];
    if (budgetMin !== undefined) prefill.budgetMin = budgetMin;
    if (budgetMax !== undefined) prefill.budgetMax = budgetMax;
  }
  const intakeAnswers = readAnswers(booking.intakeAnswers);
  if (intakeAnswers) prefill.intakeAnswers = intakeAnswers;
  if (preserveSchedule) {
    const [date, window] = [readText(booking.preferredDate), readText(booking.preferredWindow)];
    if (date) prefill.preferredDate = date;
    if (window) prefill.preferredWindow = window;
  }
  return prefill;
}

/** The part of a draft that an earlier booking gives. */
export function buildRequestPrefillDraft(booking: EarlierBooking, options: PrefillOptions = {}) {
  const serviceName = readText(booking.serviceName);
  const subcategoryId = readText(booking.subcategoryId);
  return {
    categoryId: readText(booking.categoryId),
    categoryName: readText(booking.categoryName) ?? serviceName,
    categorySlug: null,
    subcategoryId,
    subcategoryName: subcategoryId ? serviceName : null,
    serviceDescription: '',
    pricingType: null,
    address: readText(booking.address),
    barangay: readText(booking.barangay),
    city: readText(booking.city),
    province: readText(booking.province),
    latitude: readNumber(booking.latitude),
    longitude: readNumber(booking.longitude),
    savedAddressId: null,
    requestPrefill: buildPrefill(booking, options),
  } satisfies Partial<RequestDraft>;
}

/** The job address that a saved address gives. Half a pin is no pin. */
export function buildRequestAddressDraft(saved: PickedSavedAddress): RequestAddress {
  const [latitude, longitude] = [readNumber(saved.latitude), readNumber(saved.longitude)];
  const hasPin = latitude !== null && longitude !== null;
  return {
    address: readText(saved.fullAddress),
    barangay: readText(saved.barangay),
    city: readText(saved.city),
    province: readText(saved.province),
    latitude: hasPin ? latitude : null,
    longitude: hasPin ? longitude : null,
    savedAddressId: saved.id,
  };
}
