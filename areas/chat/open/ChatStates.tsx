import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { Button } from '@/components/Button';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** Until a chat is open. */
export const OpeningChat = ({ text }: { text: string }) => (
  <View accessibilityLabel={text} accessible aria-busy style={styles.middle}>
    <ActivityIndicator color={obColors.action} size="large" />
    <Text style={styles.words}>{text}</Text>
  </View>
);

type Way = { spoken: string; onPress: () => void };

type ChatUnavailableProps = {
  words: string;
  /** Where another try may help. */
  retry?: (Way & { isBusy: boolean }) | null;
  goBack?: Way | null;
};

/** In place of a chat that can't be opened. */
export const ChatUnavailable = ({ words, retry, goBack }: ChatUnavailableProps) => (
  <View style={styles.middle}>
    <Text accessibilityLiveRegion="polite" accessibilityRole="alert" style={styles.words}>
      {words}
    </Text>
    {retry ? (
      <Button
        accessibilityLabel={retry.spoken}
        appearance="original-blue"
        fullWidth={false}
        loading={retry.isBusy}
        onPress={retry.onPress}
        title="Retry"
        variant="outline"
      />
    ) : null}
    {goBack ? (
      <Button
        accessibilityLabel={goBack.spoken}
        appearance="original-blue"
        fullWidth={false}
        onPress={goBack.onPress}
        title="Go back"
        variant="ghost"
      />
    ) : null}
  </View>
);

const styles = StyleSheet.create({
  middle: {
    alignItems: 'center',
    flex: 1,
    gap: spacing.md,
    justifyContent: 'center',
    padding: spacing.lg,
  },
  words: { ...obType.body, color: obColors.ink, textAlign: 'center' },
});
