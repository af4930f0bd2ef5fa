import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { IconComponent } from '@/components/icons';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type SectionProps = { title: string; children: ReactNode };

export const Section = ({ title, children }: SectionProps) => (
  <View style={styles.section}>
    <Text accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    {children}
  </View>
);

type DetailRowProps = {
  icon: IconComponent;
  /** Read in place of the content, as one thing. */
  accessibilityLabel?: string;
  children: ReactNode;
};

export const DetailRow = ({ icon: Icon, accessibilityLabel, children }: DetailRowProps) => (
  <View
    accessibilityLabel={accessibilityLabel}
    accessible={accessibilityLabel !== undefined}
    style={styles.row}
  >
    <View aria-hidden>
      <Icon color={obColors.inkBody} size={24} />
    </View>
    <View style={styles.content}>{children}</View>
  </View>
);

const styles = StyleSheet.create({
  section: { gap: spacing.md },
  title: { ...obType.title, color: obColors.ink },
  row: { flexDirection: 'row', gap: spacing.md },
  content: { flex: 1, gap: 2 },
});
