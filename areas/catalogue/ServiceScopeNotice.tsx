import { StyleSheet, Text, View } from 'react-native';

import { getServiceScopeCopy } from '@/areas/catalogue/service-scope-copy';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type ServiceScopeNoticeProps = { description?: string | null; pricingType?: string | null };

/** What is included in a service, before it is paid for. */
export function ServiceScopeNotice({ description, pricingType }: ServiceScopeNoticeProps) {
  const { text, isPublished } = getServiceScopeCopy(description, pricingType);
  return (
    <View style={[styles.card, !isPublished && styles.pending]}>
      <View style={styles.head}>
        <Text accessibilityRole="header" style={styles.title}>
          What this service covers
        </Text>
        {isPublished ? null : <Text style={styles.tag}>DETAILS PENDING</Text>}
      </View>
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...obBox.card, ...obBox.edged, gap: spacing.xs },
  pending: { backgroundColor: obColors.oat, borderColor: obColors.oatInk },
  head: {
    alignItems: 'center',
    columnGap: spacing.sm,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
  },
  title: { ...obType.bodyStrong, color: obColors.ink, flexShrink: 1 },
  tag: { ...obType.tag, color: obColors.oatInk },
  text: { ...obType.meta, color: obColors.inkBody },
});
