import { Redirect, useLocalSearchParams } from 'expo-router';

import { customerBookingRoute } from '@/constants/routes';
import { routeParamValue } from '@/utils/route-params';

/** Notices and chats that name the tracker lead to the booking's own page. */
export default function BookingTrackerScreen() {
  const id = routeParamValue(useLocalSearchParams().bookingId);
  return <Redirect href={customerBookingRoute(id)} />;
}
