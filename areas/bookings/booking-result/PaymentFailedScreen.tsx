import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { ErrorState } from '@/components/ErrorState';
import { ScreenHeader } from '@/components/ScreenHeader';
import { obColors } from '@/components/theme/original-blue';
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
    <View style={styles.screen} testID="payment-link-recovery">
      <ScreenHeader fallback={Routes.TABS.BOOKINGS} title="Payment" />
      <ErrorState
        actionAccessibilityLabel="Go to bookings"
        actionLabel="Go to bookings"
        appearance="original-blue"
        onRetry={() => router.replace(Routes.TABS.BOOKINGS)}
        title="This payment link is not valid."
      />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { backgroundColor: obColors.surface, flex: 1 } });
