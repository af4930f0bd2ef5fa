/** What a Service Provider reads and keeps about itself. Centavos, ISO times, Manila date keys. */
import type { Booking } from '@/services/bookings/booking.types';
import type { DispatchFairness } from '@/services/requests/job-request.types';

export type ProviderTier = 'founding' | 'new' | 'verified' | 'pro' | 'elite';

/** One service, or a whole category, that the Service Provider offers. */
export interface ProviderService {
  id: string;
  categoryId: string;
  categoryName?: string | null;
  /** Missing for a whole category. */
  subcategoryId?: string | null;
  subcategoryName?: string | null;
  pricingType?: string | null;
  scope?: string | null;
  hasSpecialtyExclusions?: boolean | null;
  categoryState?: 'open' | 'recruiting' | 'closed' | null;
  /** False when the service stopped the job type. */
  jobTypeActive?: boolean | null;
  closedHere?: boolean | null;
  homeAreaName?: string | null;
  approvalState?: string | null;
}

export interface MyServicesContext {
  /** "pending" while the application is in review. */
  accountStatus?: string | null;
  approvalRequired?: boolean | null;
  closedCategoryIds?: string[] | null;
  homeAreaName?: string | null;
}

type ReadinessBlocker = 'no_location' | 'no_services' | 'services_not_open' | 'nbi_expired';

export interface ProviderSelf {
  /** "pending" or "returned" while the Service Provider is being checked. */
  status?: string | null;
  businessName?: string | null;
  tier?: ProviderTier | null;
  /** A fraction: 0.12 is 12 percent. */
  commissionRate?: number | null;
  totalJobs?: number | null;
  rating?: number | null;
  isNew?: boolean | null;
  ratings?: {
    overall?: number | null;
    totalReviews?: number | null;
    isNew?: boolean | null;
  } | null;
  services?: ProviderService[] | null;
  requestReadiness?: { canReceive?: boolean | null; blockers?: ReadinessBlocker[] | null } | null;
  dispatchFairness?: DispatchFairness | null;
  agreement?: { version?: string | null; acceptedAt?: string | null } | null;
  bio?: string | null;
  yearsExperience?: number | null;
  serviceRadiusKm?: number | null;
  /** Null while no base pin is set. */
  latitude?: number | null;
  schedule?: WeeklyHoursDay[] | null;
  portfolio?: PortfolioItem[] | null;
  certifications?: Certification[] | null;
}

export interface ProviderAccountState {
  state: 'active' | 'in_review' | 'not_approved' | 'suspended' | 'deactivated';
  reason?: string | null;
}

export interface ProviderBookingsPage {
  bookings: Booking[];
  total: number;
  page: number;
  pageSize: number;
}

export interface ProviderBookingsQuery {
  sort?: 'newest' | 'oldest' | 'highest_pay';
  periodDays?: 7 | 30 | 90;
}

export interface OwnReview {
  id: string;
  rating: number;
  createdAt?: string | null;
  serviceName?: string | null;
  jobDate?: string | null;
  customerName?: string | null;
  comment?: string | null;
  images?: { id: string; imageUrl: string }[] | null;
  providerResponse?: string | null;
  adminPublicResponse?: string | null;
  canRespond?: boolean | null;
}

export interface OwnReviewSummary {
  totalReviews?: number | null;
  overall?: number | null;
  isNew?: boolean | null;
}

export interface OwnReviewsPage {
  reviews: OwnReview[];
  summary?: OwnReviewSummary | null;
  page: number;
  totalPages: number;
}

export interface WeeklyHoursDay {
  /** 0 for Sunday to 6. */
  dayOfWeek: number;
  isAvailable: boolean;
  /** "HH:MM" */
  startTime: string;
  endTime: string;
}

export interface AvailabilityOverride {
  id: string;
  overrideDate: string;
  /** False for a day off. */
  isAvailable: boolean;
  startTime?: string | null;
  endTime?: string | null;
  reason?: string | null;
}

export type CalendarJob = Pick<
  Booking,
  | 'id'
  | 'status'
  | 'scheduledAt'
  | 'serviceName'
  | 'customerName'
  | 'address'
  | 'servicePrice'
  | 'totalAmount'
>;

export interface CalendarData {
  jobs?: CalendarJob[] | null;
  overrides?: AvailabilityOverride[] | null;
}

export interface PortfolioItem {
  id: string;
  mediaType?: 'photo' | 'video' | null;
  imageUrl: string;
  posterUrl?: string | null;
  durationSeconds?: number | null;
  caption?: string | null;
}

export interface NewPortfolioItem {
  imageUrl: string;
  mediaType: 'photo' | 'video';
  durationSeconds?: number;
  caption?: string;
  customerConsentConfirmed: true;
}

export interface WorkPhotosStatus {
  photoCount: number;
  minRequired: number;
}

export interface CertificationBody {
  name: string;
  issuingBody?: string;
  certificateNumber: string | null;
  issuedDate: string | null;
  expiryDate: string | null;
  certificateUrl?: string;
}

export interface Certification {
  id: string;
  name: string;
  issuingBody?: string | null;
  certificateNumber?: string | null;
  issuedDate?: string | null;
  expiryDate?: string | null;
  isVerified?: boolean | null;
  hasDocument?: boolean | null;
}

export type ClearanceKind = 'nbi' | 'police';

/** The trust screen reads the clearances and rules as the service sends them. */
export interface TrustRecord {
  level?: unknown;
  id?: unknown;
  nbi?: unknown;
  police?: unknown;
  top?: unknown;
  rules?: unknown;
  graceEndsOn?: string | null;
}

/** The commission terms of one booking. */
export interface CommissionPreview {
  tier?: ProviderTier | null;
  commissionRate?: number | null;
  /** 1200 is 12 percent. */
  commissionRateBasisPoints?: number | null;
  processorFee?: { status?: string | null; centavos?: number | null } | null;
  extraWorkServicePriceCentavos?: number | null;
  isFixedForBooking?: boolean | null;
}
