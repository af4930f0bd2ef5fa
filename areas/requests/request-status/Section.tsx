import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type SectionProps = { title: string; testID: string; children: ReactNode };

export function Section({ title, testID, children }: SectionProps) {
  return (
    <View style={styles.section} testID={testID}>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.md },
  title: { ...obType.title, color: obColors.ink },
});
