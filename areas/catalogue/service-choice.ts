/** From a service that a customer picks to the form that comes next. */
import { Routes } from '@/constants/routes';
import { useBookingStore } from '@/services/requests/booking.store';

interface PricedService {
  /** "quote", "hourly" or "per_unit"; anything else is a fixed price. */
  pricingType?: string | null;
  basePrice?: number | null;
}

type PriceKind = 'quote' | 'hourly' | 'fixed';

/** How a service is booked. One that is sold by the piece needs a quote, though its price is known. */
export function priceKindOf({ pricingType, basePrice }: PricedService): PriceKind {
  if (pricingType === 'hourly') return 'hourly';
  const isQuoted = pricingType === 'quote' || pricingType === 'per_unit' || basePrice == null;
  return isQuoted ? 'quote' : 'fixed';
}

type ChosenService = PricedService & {
  id: string;
  name: string;
  description?: string | null;
  hourlyRate?: number | null;
  maxEstimatedHours?: number | null;
};

/**
 * Puts the service into the booking draft, whose category is set before, and returns the route of its form. With
 * `requestFirst` every service is asked for by a request.
 */
export function chooseService(service: ChosenService, requestFirst: boolean): string {
  const { id, name, description, pricingType } = service;
  const { setSubcategory } = useBookingStore.getState();
  const kind = requestFirst ? 'quote' : priceKindOf(service);
  if (kind === 'hourly') {
    const { hourlyRate, maxEstimatedHours } = service;
    const hours = { hourlyRate: hourlyRate ?? 0, maxEstimatedHours };
    setSubcategory(id, name, 0, { ...hours, description, pricingType });
  } else {
    const price = kind === 'fixed' ? (service.basePrice ?? 0) : 0;
    setSubcategory(id, name, price, { description, pricingType });
  }
  return kind === 'quote' ? Routes.CUSTOMER.BOOKING_JOB_REQUEST : Routes.CUSTOMER.BOOKING_CONFIGURE;
}
