import { useRouter } from 'expo-router';
import type { UseQueryResult } from '@tanstack/react-query';

import { isBooked, jobPlace } from '@/areas/chat/job-words';
import {
  ContextFact,
  ContextNote,
  ContextPanel,
  ContextTitle,
} from '@/areas/chat/open/ContextPanel';
import { chatLinks } from '@/areas/chat/provider/provider-chat-rules';
import { visitTimeText } from '@/areas/job-state/customer-booking-copy';
import { StatusBadge } from '@/areas/job-state/StatusBadge';
import { Button } from '@/components/Button';
import { RetryLine } from '@/components/RetryLine';
import type { Booking } from '@/services/bookings/booking.types';
import type { Conversation } from '@/services/chat/chat.types';
import { addressLine } from '@/utils/address-line';

type JobContextProps = {
  booking: Pick<UseQueryResult<Booking>, 'data' | 'isError' | 'isFetching' | 'refetch'>;
  bookingId: string;
  conversation: Conversation;
  customer: string;
};

/** The customer's request or the booked job, beside the chat about it. */
export function JobContext({ booking, bookingId, conversation, customer }: JobContextProps) {
  const isJob = isBooked(conversation);
  return (
    <ContextPanel
      eyebrow={isJob ? 'About this job' : 'About this request'}
      label="Job conversation context"
    >
      {isJob ? (
        <BookedJob booking={booking} bookingId={bookingId} customer={customer} />
      ) : (
        <OpenRequest bookingId={bookingId} conversation={conversation} customer={customer} />
      )}
    </ContextPanel>
  );
}

function BookedJob({ booking, bookingId, customer }: Omit<JobContextProps, 'conversation'>) {
  const router = useRouter();
  const job = booking.data;
  if (!job) {
    if (!booking.isError) return <ContextNote text="Loading job context..." />;
    return (
      <RetryLine
        isBusy={booking.isFetching}
        onRetry={() => void booking.refetch()}
        spoken="Retry loading job context"
        text="Job details didn't load. You can still chat."
      />
    );
  }
  return (
    <>
      <ContextTitle text={job.serviceName || job.categoryName || 'Service job'} />
      <StatusBadge audience="provider" size="md" status={job.status} />
      <ContextFact label="Customer" value={job.customerName || customer} />
      <ContextFact
        label="Scheduled"
        value={visitTimeText(job.scheduledAt, job.scheduledWindow) ?? 'Not scheduled yet'}
      />
      <ContextFact
        label="Service location"
        value={addressLine(job.address, job.barangay, job.city)}
      />
      <Button
        appearance="original-blue"
        onPress={() => router.push(chatLinks(bookingId).job)}
        title="Open job details"
      />
    </>
  );
}

function OpenRequest({
  bookingId,
  conversation,
  customer,
}: Pick<JobContextProps, 'bookingId' | 'conversation' | 'customer'>) {
  const router = useRouter();
  return (
    <>
      <ContextTitle text={conversation.context?.serviceName || 'Job request'} />
      <ContextFact label="Customer" value={customer} />
      <ContextFact label="Area" value={jobPlace(conversation) || 'Shared after booking'} />
      <Button
        appearance="original-blue"
        onPress={() => router.push(chatLinks(bookingId).quote)}
        title="Open the request"
      />
    </>
  );
}
