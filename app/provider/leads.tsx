import { RequestsScreen } from '@/areas/leads/requests/RequestsScreen';

export default function ProviderLeadsScreen() {
  return <RequestsScreen showBack />;
}
