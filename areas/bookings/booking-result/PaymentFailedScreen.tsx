import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';

import { ErrorState } from '@/components/ErrorState';
import { Screen } from '@/components/Screen';
import { Routes } from '@/constants/routes';
import { firstRouteValue } from '@/utils/route-params';

/** Leads from a payment that didn't happen to the screen where the booking can be paid. */
export default function PaymentFailedScreen() {
  const router = useRouter();
  const id = firstRouteValue(useLocalSearchParams().bookingId);
  if (id) {
    return <Redirect href={{ pathname: Routes.CUSTOMER.BOOKING_PAY, params: { bookingId: id } }} />;
  }
  return (
    <Screen fallback={Routes.TABS.BOOKINGS} title="Payment" testID="payment-link-recovery">
      <ErrorState
        actionAccessibilityLabel="Go to bookings"
        actionLabel="Go to bookings"
        appearance="original-blue"
        onRetry={() => router.replace(Routes.TABS.BOOKINGS)}
        title="This payment link is not valid."
      />
    </Screen>
  );
}
