import { useRouter } from 'expo-router';
import type { UseQueryResult } from '@tanstack/react-query';

import { isBooked } from '@/areas/chat/job-words';
import {
  ContextFact,
  ContextNote,
  ContextPanel,
  ContextTitle,
} from '@/areas/chat/open/ContextPanel';
import { visitTimeText } from '@/areas/job-state/customer-booking-copy';
import { StatusBadge } from '@/areas/job-state/StatusBadge';
import { Button } from '@/components/Button';
import { customerBookingRoute, Routes } from '@/constants/routes';
import { inPhase } from '@/services/bookings/booking-status';
import type { Booking } from '@/services/bookings/booking.types';
import type { Conversation } from '@/services/chat/chat.types';
import { addressLine } from '@/utils/address-line';

/** While there is something to follow on the day of the job. */
const isTracked = inPhase('coming', 'there');

type BookingContextProps = {
  booking: Pick<UseQueryResult<Booking>, 'data' | 'isError'>;
  bookingId: string;
  conversation: Conversation;
};

/** The customer's request or booking, beside the chat about it. */
export function BookingContext({ booking, bookingId, conversation }: BookingContextProps) {
  const isBooking = isBooked(conversation);
  return (
    <ContextPanel
      eyebrow={isBooking ? 'About this booking' : 'About this request'}
      label="Booking conversation context"
    >
      {booking.data ? (
        <BookingFacts
          booking={booking.data}
          bookingId={bookingId}
          isBooking={isBooking}
          serviceName={conversation.context?.serviceName}
        />
      ) : (
        <ContextNote text={booking.isError ? 'Booking details unavailable.' : 'Loading...'} />
      )}
    </ContextPanel>
  );
}

type BookingFactsProps = {
  booking: Booking;
  bookingId: string;
  isBooking: boolean;
  serviceName?: string | null;
};

function BookingFacts({ booking, bookingId, isBooking, serviceName }: BookingFactsProps) {
  const router = useRouter();
  const { status, scheduledAt, scheduledWindow, address, barangay, city } = booking;
  return (
    <>
      <ContextTitle
        text={booking.serviceName || booking.categoryName || serviceName || 'Service booking'}
      />
      <StatusBadge size="md" status={status} />
      {isBooking ? (
        <ContextFact
          label="Scheduled"
          value={visitTimeText(scheduledAt, scheduledWindow) ?? 'Not scheduled yet'}
        />
      ) : null}
      <ContextFact label="Service location" value={addressLine(address, barangay, city)} />
      <Button
        accessibilityLabel="Open booking details from chat"
        appearance="original-blue"
        onPress={() => router.push(customerBookingRoute(bookingId))}
        title="View booking details"
      />
      {isBooking && isTracked(status) ? (
        <Button
          accessibilityLabel="Open live job tracker from chat"
          appearance="original-blue"
          onPress={() =>
            router.push({ pathname: Routes.CUSTOMER.BOOKING_TRACKER, params: { bookingId } })
          }
          title="Open booking tracker"
          variant="outline"
        />
      ) : null}
    </>
  );
}
