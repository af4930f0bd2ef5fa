import { StyleSheet, View } from 'react-native';

import { Skeleton } from '@/components/Skeleton';
import { obRadius } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';

/** In place of a job's page until it is read. */
export function JobLoading() {
  return (
    <View
      accessibilityLabel="Loading job"
      accessible
      aria-busy
      style={[styles.loading, { padding: usePhoneGutter() }]}
    >
      <Skeleton borderRadius={obRadius.tag} height={24} width="40%" />
      <Skeleton borderRadius={obRadius.tag} height={28} width="80%" />
      <Skeleton height={56} width="100%" />
      <Skeleton height={56} width="100%" />
      <Skeleton height={56} width="100%" />
    </View>
  );
}

const styles = StyleSheet.create({ loading: { gap: spacing.base } });
