import { useLocalSearchParams } from 'expo-router';

import { CustomerChatView } from '@/areas/chat/customer/CustomerChatView';
import { firstRouteValue } from '@/utils/route-params';

/** A customer's chat in a screen of its own. */
export default function ChatScreen() {
  const { id, provider } = useLocalSearchParams();
  return (
    <CustomerChatView bookingId={firstRouteValue(id)} providerUserId={firstRouteValue(provider)} />
  );
}
