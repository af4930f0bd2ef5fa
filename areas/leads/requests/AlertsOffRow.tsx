import { useQueryClient } from '@tanstack/react-query';
import { StyleSheet, Text, View } from 'react-native';

import { refreshProviderRequestSummary } from '@/areas/leads/useProviderRequestSummary';
import { Button } from '@/components/Button';
import { WifiOff } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { getErrorMessage } from '@/services/http/error-message';
import { switchAvailability } from '@/services/provider/provider-self.service';
import {
  AVAILABILITY_STATUS_KEY,
  availabilityChanged,
} from '@/services/provider/provider-work.cache';
import { showToast } from '@/services/toast.service';

const ALERTS_OFF = 'New request alerts off';

/** Why nothing new comes in, with the way to change it. */
export function AlertsOffRow() {
  const queryClient = useQueryClient();
  const turningOn = useOneAtATime();

  async function turnOn() {
    try {
      await switchAvailability(true);
      queryClient.setQueryData(AVAILABILITY_STATUS_KEY, true);
      void availabilityChanged(queryClient);
      refreshProviderRequestSummary(queryClient);
    } catch (error) {
      showToast(getErrorMessage(error, "Couldn't turn on alerts. Try again."), 'error');
    }
  }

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
        loading={turningOn.isBusy}
        onPress={() => void turningOn.run(turnOn)}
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
