import { jobWhenLine } from '@/areas/jobs/provider-job-copy';
import { statusTag } from '@/areas/jobs/status-tag';
import { placeWords } from '@/areas/leads/lead-words';
import type { Booking } from '@/services/bookings/booking.types';
import { timeWindowLabel, type TimeWindowTable } from '@/services/requests/time-windows';
import { formatPHP } from '@/utils/money';

/** What the row of a job says in the Jobs tab. */
export function jobRowWords(job: Booking, windows: TimeWindowTable, now: number) {
  const service = job.serviceName || job.categoryName || 'Service';
  const when = jobWhenLine(
    job.scheduledAt,
    job.scheduledWindow,
    (window) => timeWindowLabel(window, windows),
    now,
  );
  const customer = [job.customerName, placeWords(job)].filter(Boolean).join(' · ');
  const tag = statusTag(job);
  const price = job.servicePrice == null ? '' : formatPHP(job.servicePrice);
  return {
    service,
    when,
    customer,
    tag,
    price,
    spoken: [service, when, customer, tag.label, price].filter(Boolean).join(', '),
  };
}
