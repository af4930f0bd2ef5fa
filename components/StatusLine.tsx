import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';

/** How far something is, in a line that is read out when it changes. */
export function StatusLine({ children, testID }: { children: ReactNode; testID?: string }) {
  return (
    <Text accessibilityLiveRegion="polite" style={styles.line} testID={testID}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({ line: { ...obType.meta, color: obColors.inkBody } });
