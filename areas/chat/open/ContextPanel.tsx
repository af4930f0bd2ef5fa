import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { NamedBox } from '@/components/NamedBox';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';

type ContextPanelProps = { label: string; eyebrow: string; children: ReactNode };

/** What a conversation is about, beside it in a wide window. */
export const ContextPanel = ({ label, eyebrow, children }: ContextPanelProps) => (
  <NamedBox accessibilityLabel={label} style={styles.panel}>
    <ScrollView contentContainerStyle={styles.page}>
      <Text style={styles.eyebrow}>{eyebrow}</Text>
      {children}
    </ScrollView>
  </NamedBox>
);

export const ContextTitle = ({ text }: { text: string }) => (
  <Text accessibilityRole="header" style={styles.title}>
    {text}
  </Text>
);

export const ContextFact = ({ label, value }: { label: string; value: string }) =>
  value ? (
    <View accessibilityLabel={`${label}: ${value}`} accessible>
      <Text style={styles.label}>{label}</Text>
      <Text style={styles.value}>{value}</Text>
    </View>
  ) : null;

export const ContextNote = ({ text }: { text: string }) => <Text style={styles.note}>{text}</Text>;

const styles = StyleSheet.create({
  panel: {
    alignSelf: 'flex-start',
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    flexShrink: 1,
    maxHeight: '100%',
    width: 320,
  },
  page: { gap: spacing.md, padding: spacing.base },
  eyebrow: { ...obType.tag, color: obColors.inkMuted },
  title: { ...obType.title, color: obColors.ink },
  label: { ...obType.small, color: obColors.inkMuted },
  value: { ...obType.body, color: obColors.ink },
  note: { ...obType.meta, color: obColors.inkBody },
});
