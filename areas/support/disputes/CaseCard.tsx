import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { IconComponent } from '@/components/icons';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type CaseCardProps = {
  title: string;
  icon?: IconComponent;
  /** "good" for money that comes back. */
  tone?: 'good';
  children?: ReactNode;
};

/** One part of a dispute case under its heading. */
export function CaseCard({ title, icon: Icon, tone, children }: CaseCardProps) {
  const isGood = tone === 'good';
  return (
    <View style={[styles.card, isGood && styles.good]}>
      <View style={styles.head}>
        {Icon ? <Icon color={isGood ? obColors.successInk : obColors.action} size={22} /> : null}
        <Text accessibilityRole="header" style={[styles.title, isGood && styles.goodInk]}>
          {title}
        </Text>
      </View>
      {children}
    </View>
  );
}

/** A fact with the word for it above. */
export const CaseFact = ({ label, value }: { label: string; value: string }) => (
  <View accessible>
    <Text style={caseStyles.small}>{label}</Text>
    <Text style={caseStyles.strong}>{value}</Text>
  </View>
);

export const caseStyles = StyleSheet.create({
  text: { ...obType.body, color: obColors.ink },
  strong: { ...obType.bodyStrong, color: obColors.ink },
  small: { ...obType.small, color: obColors.inkBody },
});

const styles = StyleSheet.create({
  card: { ...obBox.edged, backgroundColor: obColors.surface, gap: spacing.md },
  good: { backgroundColor: obColors.success, borderColor: obColors.success },
  head: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  title: { ...obType.title, color: obColors.ink, flex: 1 },
  goodInk: { color: obColors.successInk },
});
