import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { BRAND_BLUE, BrandMark } from '@/components/BrandMark';
import { obColors } from '@/components/theme/original-blue';
import { StatusBar } from '@/platform/status-bar';

export const BRAND_SCREEN_MARK_SIZE = 125;

type BrandScreenProps = {
  testID: string;
  markTestID: string;
  /** Called once the screen can be seen. */
  onShown?: () => void;
  children?: ReactNode;
};

/** The brand on blue with a spinner: what people see until the app knows where to go. */
export function BrandScreen({ testID, markTestID, onShown, children }: BrandScreenProps) {
  return (
    <View style={styles.screen} onLayout={onShown} testID={testID}>
      <StatusBar style="light" />
      <BrandMark tone="onDark" size={BRAND_SCREEN_MARK_SIZE} testID={markTestID} />
      {children}
      <ActivityIndicator
        size="large"
        color={obColors.headerInk}
        accessibilityLabel="Loading"
        style={styles.spinner}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: BRAND_BLUE },
  spinner: { position: 'absolute', bottom: 80 },
});
