import { resolveJobDestination } from '@/areas/jobs/job-destination';
import { useServiceAreaDefaults } from '@/areas/places/useServiceAreaDefaults';
import type { Booking } from '@/services/bookings/booking.types';

export const useJobDestination = (job: Booking) =>
  resolveJobDestination(job, useServiceAreaDefaults().areas);
