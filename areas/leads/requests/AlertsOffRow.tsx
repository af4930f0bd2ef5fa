import { useQueryClient } from '@tanstack/react-query';
import { StyleSheet, Text, View } from 'react-native';

import { refreshProviderRequestSummary } from '@/areas/leads/useProviderRequestSummary';
import { useRequestAlerts } from '@/areas/leads/useRequestAlerts';
import { Button } from '@/components/Button';
import { WifiOff } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

const ALERTS_OFF = 'New request alerts off';

/** Why nothing new comes in, with the way to change it. */
export function AlertsOffRow() {
  const queryClient = useQueryClient();
  const alerts = useRequestAlerts({
    failed: "Couldn't turn on alerts. Try again.",
    onChanged: () => refreshProviderRequestSummary(queryClient),
  });

  return (
    <View style={styles.row}>
      <View
        accessible
        accessibilityLabel={ALERTS_OFF}
        accessibilityLiveRegion="polite"
        accessibilityRole="alert"
        style={styles.words}
      >
        <View aria-hidden>
          <WifiOff color={obColors.oatInk} size={20} />
        </View>
        <Text style={styles.text}>{ALERTS_OFF}</Text>
      </View>
      <Button
        accessibilityLabel="Turn on new request alerts"
        appearance="original-blue"
        fullWidth={false}
        loading={alerts.isBusy}
        onPress={() => alerts.turn(true)}
        size="sm"
        title="Turn on"
        variant="outline"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    backgroundColor: obColors.oat,
    borderRadius: obRadius.card,
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.sm,
    rowGap: spacing.sm,
  },
  words: { alignItems: 'center', flexDirection: 'row', flexShrink: 1, gap: spacing.sm },
  text: { ...obType.metaStrong, color: obColors.oatInk, flexShrink: 1 },
});
