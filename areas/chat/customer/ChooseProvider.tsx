import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { customerChatRoute } from '@/areas/chat/chat-routes';
import { ConversationList } from '@/areas/chat/inbox/ConversationList';
import { ScreenHeader } from '@/components/ScreenHeader';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { bookingInboxQuery } from '@/services/chat/chat.cache';

const TITLE = 'Choose a Service Provider';

type ChooseProviderProps = {
  bookingId: string;
  /** None inside another screen, which has the header and the way back. */
  onBack?: () => void;
};

/** For a request that several Service Providers answered, while nobody has said which of them is meant. */
export function ChooseProvider({ bookingId, onBack }: ChooseProviderProps) {
  const router = useRouter();
  const chats = useQuery(bookingInboxQuery(bookingId));
  return (
    <View style={styles.screen}>
      {onBack ? (
        <ScreenHeader backLabel="Go back" onBack={onBack} title={TITLE} />
      ) : (
        <View style={styles.title}>
          <SectionTitle title={TITLE} />
        </View>
      )}
      <ConversationList
        error={chats.isError}
        items={chats.data?.items ?? []}
        loading={chats.isLoading}
        // Back from the chat leads to where the question came from.
        onOpen={(item) =>
          router.replace(customerChatRoute(item.bookingId, item.otherParty?.userId))
        }
        onRetry={() => void chats.refetch()}
        viewerRole="customer"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  title: { paddingHorizontal: spacing.base },
});
