import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/Button';
import { spacing } from '@/components/theme/tokens';

type Action = { title: string; spoken: string; onPress: () => void };

type FormActionsProps = {
  /** Stands first: the way out of the form, or another step before it is sent. */
  other?: Action;
  send: Action & { isReady: boolean };
  isBusy: boolean;
};

/** The buttons at the end of a form within a card. */
export const FormActions = ({ other, send, isBusy }: FormActionsProps) => (
  <View style={styles.actions}>
    {other ? (
      <Button
        accessibilityLabel={other.spoken}
        appearance="original-blue"
        disabled={isBusy}
        fullWidth={false}
        onPress={other.onPress}
        size="sm"
        title={other.title}
        variant="secondary"
      />
    ) : null}
    <Button
      accessibilityLabel={send.spoken}
      appearance="original-blue"
      disabled={!send.isReady}
      fullWidth={false}
      loading={isBusy}
      onPress={send.onPress}
      size="sm"
      title={send.title}
    />
  </View>
);

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, justifyContent: 'flex-end' },
});
