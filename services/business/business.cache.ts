/** What the query cache holds of somebody's company workspaces. */
import { queryOptions } from '@tanstack/react-query';

import { getBusinessAccounts } from '@/services/business/business.service';
import { MINUTE_MS } from '@/utils/manila-clock';

/** How many there are; one of them is read along, as the service counts only with a page. */
export const businessAccountsCountQuery = queryOptions({
  queryKey: ['profile-business-accounts'],
  queryFn: () => getBusinessAccounts(1, 1),
  staleTime: 5 * MINUTE_MS,
});
