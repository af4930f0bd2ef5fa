import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';

import { ListRow } from '@/components/ListRow';
import { obColors, obRadius } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Toggle } from '@/components/Toggle';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { getErrorMessage } from '@/services/http/error-message';
import {
  getPushRegistrationStatus,
  onPushRegistrationStatus,
  type PushRegistrationStatus,
} from '@/services/notifications/push.service';
import { switchAvailability } from '@/services/provider/provider-self.service';
import {
  AVAILABILITY_STATUS_KEY,
  availabilityChanged,
  availabilityQuery,
} from '@/services/provider/provider-work.cache';
import { showToast } from '@/services/toast.service';

const ONLINE_SWITCH_TITLE = 'Available for requests';

/** Whether pushes reach this phone, as far as this run of the app has found out. */
export const usePushRegistrationStatus = (): PushRegistrationStatus =>
  useSyncExternalStore(
    onPushRegistrationStatus,
    getPushRegistrationStatus,
    getPushRegistrationStatus,
  );

export function onlineSwitchSubtitle(
  isOn: boolean,
  pushStatus: PushRegistrationStatus = 'registered',
): string {
  if (!isOn) return 'New request alerts off';
  return pushStatus === 'registered' || pushStatus === 'unknown'
    ? 'New request alerts on'
    : 'Alerts only while the app is open';
}

type OnlineSwitchProps = {
  separator?: boolean;
  /** After every change, also one that failed. */
  onChanged?: () => void;
  /** Given by Home: whether requests can reach the Service Provider at all. */
  dashboardReadiness?: boolean | null;
};

/** Says whether a Service Provider takes new requests. It moves at once, and back when the service refuses. */
export function OnlineSwitch({
  separator = true,
  onChanged,
  dashboardReadiness,
}: OnlineSwitchProps) {
  const queryClient = useQueryClient();
  const { data: isOn, isError } = useQuery(availabilityQuery);
  const pushStatus = usePushRegistrationStatus();
  const change = useOneAtATime();

  async function turn(next: boolean) {
    // An answer that is still on its way would bring the old position back.
    void queryClient.cancelQueries({ queryKey: AVAILABILITY_STATUS_KEY });
    queryClient.setQueryData(AVAILABILITY_STATUS_KEY, next);
    try {
      await switchAvailability(next);
    } catch (error) {
      // Nothing is left to put back once another account has signed in.
      queryClient.setQueryData<boolean>(AVAILABILITY_STATUS_KEY, (shown) =>
        shown === undefined ? shown : isOn,
      );
      showToast(getErrorMessage(error, "Couldn't change your availability."), 'error');
    }
    void availabilityChanged(queryClient);
    onChanged?.();
  }

  const title = dashboardReadiness === false ? 'Request alerts' : ONLINE_SWITCH_TITLE;
  const waiting = isError ? "Couldn't load. Pull down to refresh." : 'Loading';
  return (
    <ListRow
      appearance="original-blue"
      right={
        <Toggle
          disabled={isOn === undefined || change.isBusy}
          label={title}
          onChange={(next) => void change.run(() => turn(next))}
          value={isOn ?? false}
        />
      }
      separator={separator}
      style={[
        dashboardReadiness !== undefined && styles.card,
        dashboardReadiness && isOn && styles.live,
      ]}
      subtitle={isOn === undefined ? waiting : onlineSwitchSubtitle(isOn, pushStatus)}
      testID="online-switch"
      title={title}
    />
  );
}

const styles = StyleSheet.create({
  card: {
    backgroundColor: obColors.card,
    borderRadius: obRadius.card,
    paddingHorizontal: spacing.base,
  },
  live: { backgroundColor: obColors.sage },
});
