import { Redirect, useLocalSearchParams } from 'expo-router';

import { providerJobRoute } from '@/areas/jobs/job-routes';
import { routeParamValue } from '@/utils/route-params';

/** For links from outside: to the job that they name, or to all jobs. */
export const ActiveJobRedirect = () => (
  <Redirect href={providerJobRoute(routeParamValue(useLocalSearchParams().bookingId))} />
);
