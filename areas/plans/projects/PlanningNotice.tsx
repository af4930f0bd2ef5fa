import { StyleSheet, Text, View } from 'react-native';

import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** Says that a project is a plan, and no booking. */
export const PlanningNotice = ({ title, text }: { title: string; text: string }) => (
  <View style={styles.notice}>
    <Text style={styles.title}>{title}</Text>
    <Text style={styles.text}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  notice: {
    backgroundColor: obColors.soft,
    borderRadius: obRadius.card,
    gap: spacing.xs,
    padding: spacing.base,
  },
  title: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
});
