import { StyleSheet } from 'react-native';

import { useRequestAlerts } from '@/areas/leads/useRequestAlerts';
import { ListRow } from '@/components/ListRow';
import { obColors, obRadius } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Toggle } from '@/components/Toggle';
import {
  type PushRegistrationStatus,
  usePushRegistration,
} from '@/services/notifications/push.service';

const ONLINE_SWITCH_TITLE = 'Available for requests';

export const usePushRegistrationStatus = (): PushRegistrationStatus =>
  usePushRegistration(({ status }) => status);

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
  const { isOn, isError, isBusy, turn } = useRequestAlerts({
    failed: "Couldn't change your availability.",
    onChanged,
  });
  const pushStatus = usePushRegistrationStatus();

  const title = dashboardReadiness === false ? 'Request alerts' : ONLINE_SWITCH_TITLE;
  const waiting = isError ? "Couldn't load. Pull down to refresh." : 'Loading';
  return (
    <ListRow
      appearance="original-blue"
      right={
        <Toggle
          disabled={isOn === undefined || isBusy}
          label={title}
          onChange={turn}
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
