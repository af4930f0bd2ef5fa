import { RequestsScreen } from '@/areas/leads/requests/RequestsScreen';

export { requestsTabLabels, RequestsScreen } from '@/areas/leads/requests/RequestsScreen';

export default function ProviderRequestsTab() {
  return <RequestsScreen />;
}
