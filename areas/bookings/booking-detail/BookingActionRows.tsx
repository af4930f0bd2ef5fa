import { CancelForm } from '@/areas/bookings/booking-detail/CancelForm';
import type { RowAction } from '@/areas/bookings/booking-detail/useBookingActions';
import type { BookingCancelling } from '@/areas/bookings/booking-detail/useCancelBooking';
import { ListRow } from '@/components/ListRow';
import { LiveBox } from '@/components/LiveBox';
import { NamedBox } from '@/components/NamedBox';
import { Revealed } from '@/components/RevealingScrollView';

type BookingActionRowsProps = {
  rows: readonly RowAction[];
  thing: 'request' | 'booking';
  cancelling: BookingCancelling;
};

/** What else can be done about the booking. */
export function BookingActionRows({ rows, thing, cancelling }: BookingActionRowsProps) {
  if (rows.length === 0) return null;
  return (
    <NamedBox accessibilityLabel="More for this booking">
      {rows.map(({ key, title, spoken, icon, value, onPress }, index) =>
        key === 'cancel' && cancelling.form ? (
          <Revealed key={key}>
            <CancelForm cancelling={cancelling} thing={thing} />
          </Revealed>
        ) : (
          // Extra work comes to be approved while the page is open, and no banner tells of it there.
          <LiveBox
            key={key}
            accessibilityLiveRegion={key === 'extraWork' && value ? 'polite' : 'none'}
          >
            <ListRow
              accessibilityLabel={spoken}
              appearance="original-blue"
              destructive={key === 'cancel'}
              icon={icon}
              onPress={onPress}
              separator={index < rows.length - 1}
              showChevron={key === 'cancel' ? false : undefined}
              testID={`booking-row-${key}`}
              title={title}
              value={value}
              wrapValue
            />
          </LiveBox>
        ),
      )}
    </NamedBox>
  );
}
