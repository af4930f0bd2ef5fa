import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { spacing } from '@/components/theme/tokens';

/** One part of a screen that couldn't be loaded, with the way to try it again. */
export function RetryLine({ text, onRetry }: { text: string; onRetry: () => void }) {
  return (
    <View style={styles.block}>
      <FormError text={text} />
      <Button title="Try again" size="sm" variant="outline" fullWidth={false} onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({ block: { gap: spacing.sm, alignItems: 'flex-start' } });
