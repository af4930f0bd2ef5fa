import { StyleSheet, Text, View } from 'react-native';

import { MyWaitlistLink } from '@/areas/waiting-list/WaitlistLinks';
import { CheckCircle2 } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

const ICON = 24;

/** Tells people who have joined before that they needn't do it again. */
export function OnListNotice({ city }: { city: string }) {
  return (
    <View style={styles.box} testID="waitlist-on-list">
      <View style={styles.row}>
        <CheckCircle2 color={obColors.successInk} size={ICON} />
        <Text style={styles.text}>{`You're on the list for ${city}.`}</Text>
      </View>
      <MyWaitlistLink style={styles.link} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    backgroundColor: obColors.success,
    borderRadius: obRadius.card,
    gap: spacing.sm,
    padding: spacing.base,
  },
  row: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  link: { alignItems: 'flex-start', marginLeft: ICON + spacing.md },
  text: { ...obType.body, color: obColors.ink, flex: 1 },
});
