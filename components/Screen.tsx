import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { ScreenHeader, type ScreenHeaderProps } from '@/components/ScreenHeader';
import { obColors } from '@/components/theme/original-blue';

type ScreenProps = ScreenHeaderProps & {
  children: ReactNode;
  /** Of the whole screen. */
  testID?: string;
};

/** A screen under its header. */
export const Screen = ({ children, testID, ...header }: ScreenProps) => (
  <View style={styles.screen} testID={testID}>
    <ScreenHeader {...header} />
    {children}
  </View>
);

const styles = StyleSheet.create({ screen: { backgroundColor: obColors.surface, flex: 1 } });
