import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { ProviderChatHeader, ProviderChatView } from '@/areas/chat/provider/ProviderChatView';
import { ErrorState } from '@/components/ErrorState';
import { obColors } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';
import { useSafeBack } from '@/hooks/useSafeBack';
import { firstRouteValue } from '@/utils/route-params';

/** A Service Provider's chat in a screen of its own. */
export default function ProviderChatScreen() {
  const bookingId = firstRouteValue(useLocalSearchParams().id);
  const onBack = useSafeBack(Routes.PROVIDER.MESSAGES);
  if (bookingId) return <ProviderChatView bookingId={bookingId} onBack={onBack} />;
  return (
    <View style={styles.screen}>
      <ProviderChatHeader onBack={onBack} />
      <ErrorState
        actionAccessibilityLabel="Go back"
        actionLabel="Go back"
        appearance="original-blue"
        message="Open it from Messages, the request or the job."
        onRetry={onBack}
        title="Chat not found"
      />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { backgroundColor: obColors.surface, flex: 1 } });
