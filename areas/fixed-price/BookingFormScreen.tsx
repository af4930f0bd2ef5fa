import { useRouter } from 'expo-router';
import { useState } from 'react';

import { AddressRow } from '@/areas/fixed-price/AddressRow';
import { generateDates } from '@/areas/fixed-price/appointment';
import { ChoiceChips } from '@/areas/fixed-price/ChoiceChips';
import {
  appointmentAt,
  EXACT_ADDRESS_NEEDED,
  hasChosenService,
  serviceNameOf,
} from '@/areas/fixed-price/draft';
import { FixedPriceGate } from '@/areas/fixed-price/FixedPriceGate';
import { PriceCard } from '@/areas/fixed-price/PriceCard';
import { ServiceSummary } from '@/areas/fixed-price/ServiceSummary';
import { NothingToBook, StepPage } from '@/areas/fixed-price/StepPage';
import { Button } from '@/components/Button';
import { Input } from '@/components/Input';
import { DESKTOP_MIN_WIDTH } from '@/constants/layout-metrics';
import { START_TIMES } from '@/constants/request-limits';
import { Routes } from '@/constants/routes';
import { useMinute } from '@/hooks/useNow';
import { useResponsive } from '@/hooks/useResponsive';
import { jobPlaceOf } from '@/services/places/job-place';
import { useBookingStore } from '@/services/requests/booking.store';
import { showToast } from '@/services/toast.service';
import { instantOf } from '@/utils/manila-clock';
import { formatPHP } from '@/utils/money';

const HEADER = { title: 'Book service', backLabel: 'Go back from booking' } as const;
const WIDE = {
  testID: 'booking-form-wide',
  maxWidth: 1120,
  side: { from: DESKTOP_MIN_WIDTH, width: 340 },
};
const NOTES_MAX = 2000;
const TIMES = START_TIMES.map((time) => ({ value: time, label: time }));

/** The second step of a fixed-price booking: where and when. */
export function BookingFormScreen() {
  return (
    <FixedPriceGate>
      <BookingForm />
    </FixedPriceGate>
  );
}

function BookingForm() {
  const router = useRouter();
  const { draft, serviceFee, total, addonsTotal, setSchedule, setDescription } = useBookingStore();
  const { isPhone } = useResponsive();
  const now = useMinute();
  const [date, setDate] = useState(draft.scheduledDate);
  const [time, setTime] = useState(draft.scheduledTime);

  if (!hasChosenService(draft) || draft.basePrice <= 0) {
    return (
      <NothingToBook
        {...HEADER}
        heading="Booking setup expired"
        text="Choose the service again first."
      />
    );
  }

  const choose = (nextDate: string | null, nextTime: string | null) => {
    setDate(nextDate);
    setTime(nextTime);
    if (nextDate && nextTime) setSchedule(nextDate, nextTime);
  };

  // A choice kept from an earlier visit may lie in the past by now.
  const hasTime = (instantOf(appointmentAt(date, time)) ?? 0) > now;
  const hasPlace = jobPlaceOf(draft) !== null;
  const handleProceed = () => {
    if (!hasTime) {
      showToast('Please select both a date and time for your booking.', 'warning');
    } else if (!hasPlace) {
      showToast(EXACT_ADDRESS_NEEDED, 'warning');
    } else {
      setSchedule(date, time);
      router.push(Routes.CUSTOMER.CHECKOUT);
    }
  };

  return (
    <StepPage
      {...HEADER}
      label="Customer booking form"
      wide={WIDE}
      side={
        <PriceCard
          title="Price breakdown"
          rows={[
            { label: 'Service price', value: formatPHP(draft.basePrice) },
            ...draft.addons.map(({ id, name, price }) => ({
              key: id,
              label: name,
              value: `+${formatPHP(price)}`,
            })),
            ...(addonsTotal > 0
              ? [{ label: 'Add-ons Subtotal', value: formatPHP(addonsTotal) }]
              : []),
            { label: 'Platform service fee', value: formatPHP(serviceFee) },
          ]}
          totalLabel="Total"
          total={total}
        />
      }
      actions={
        <Button
          appearance="original-blue"
          disabled={!hasTime || !hasPlace}
          onPress={handleProceed}
          title={`Proceed to Payment • ${formatPHP(total)}`}
        />
      }
    >
      <ServiceSummary
        name={serviceNameOf(draft)}
        price={draft.basePrice}
        testID="form-service-summary"
      />
      <AddressRow draft={draft} />
      <ChoiceChips
        arrangement={isPhone ? 'strip' : 'rows'}
        onChange={(value) => choose(value, time)}
        options={generateDates(now)}
        spoken="Select date"
        title="Select date"
        value={date}
      />
      <ChoiceChips
        arrangement={isPhone ? 'grid' : 'rows'}
        onChange={(value) => choose(date, value)}
        options={TIMES}
        spoken="Select time"
        title="Select time"
        value={time}
      />
      <Input
        appearance="original-blue"
        label="Additional Notes (optional)"
        maxLength={NOTES_MAX}
        multiline
        numberOfLines={3}
        onChangeText={setDescription}
        placeholder="Describe any special requirements..."
        value={draft.description}
      />
    </StepPage>
  );
}
