import { StyleSheet, View } from 'react-native';

import type { useKeptRead } from '@/areas/support/useKeptRead';
import { RetryCard } from '@/components/RetryLine';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';

type NotRefreshedProps = {
  read: Pick<ReturnType<typeof useKeptRead>, 'hasFailed' | 'isRetrying' | 'retry'>;
  text: string;
};

/** Above a case that stands there as it was read before; nothing after a reading that succeeded. */
export function NotRefreshed({ read, text }: NotRefreshedProps) {
  const paddingHorizontal = usePhoneGutter();
  return read.hasFailed ? (
    <View style={[styles.place, { paddingHorizontal }]}>
      <RetryCard isBusy={read.isRetrying} onRetry={read.retry} text={text} />
    </View>
  ) : null;
}

const styles = StyleSheet.create({ place: { paddingVertical: spacing.sm } });
