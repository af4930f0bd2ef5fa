import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { NamedBox } from '@/components/NamedBox';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';

type SectionProps = {
  title: string;
  /** At the end of the heading. */
  note?: string;
  accessibilityLabel?: string;
  children: ReactNode;
};

export function Section({ title, note, accessibilityLabel, children }: SectionProps) {
  return (
    <NamedBox accessibilityLabel={accessibilityLabel} style={styles.section}>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        {note ? <Text style={styles.note}>{note}</Text> : null}
      </View>
      {children}
    </NamedBox>
  );
}

export const Line = ({ children }: { children: string }) => (
  <Text style={styles.line}>{children}</Text>
);

const styles = StyleSheet.create({
  section: {
    borderTopColor: obColors.line,
    borderTopWidth: borderWidth.thin,
    gap: spacing.md,
    paddingTop: spacing.lg,
  },
  heading: {
    alignItems: 'baseline',
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
  },
  title: { ...obType.title, color: obColors.ink },
  note: { ...obType.meta, color: obColors.inkBody },
  line: { ...obType.body, color: obColors.inkBody },
});
