import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { Button } from '@/components/Button';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import type { RequestReadiness } from '@/services/provider/provider-self.types';

type Fix = { line: string; button: string; route: string };

const FIXES: ReadonlyMap<string, Fix> = new Map([
  [
    'no_location',
    {
      line: "You can't get requests yet. You have no service area.",
      button: 'Set your service area',
      route: Routes.PROVIDER.SERVICE_AREA,
    },
  ],
  [
    'no_services',
    {
      line: "You can't get requests yet. You have no services.",
      button: 'Add your services',
      route: Routes.PROVIDER.SERVICES,
    },
  ],
  [
    'services_not_open',
    {
      line: "You can't get requests yet. Your services are not open to customers yet.",
      button: 'See your services',
      route: Routes.PROVIDER.SERVICES,
    },
  ],
  [
    'nbi_expired',
    {
      line: "You can't get requests while your NBI clearance is expired.",
      button: 'Open Documents',
      route: Routes.PROVIDER.DOCUMENTS,
    },
  ],
]);

const firstFix = (readiness?: RequestReadiness | null): Fix | undefined =>
  readiness?.canReceive
    ? undefined
    : (readiness?.blockers ?? []).flatMap((blocker) => FIXES.get(blocker) ?? [])[0];

/** Whether the notice has something to say: a newer service may name reasons that this version doesn't know. */
export const hasReadinessNotice = (readiness?: RequestReadiness | null): boolean =>
  firstFix(readiness) !== undefined;

/** Why a Service Provider gets no requests yet, with the one thing to do first. */
export function RequestReadinessNotice({ readiness }: { readiness?: RequestReadiness | null }) {
  const router = useRouter();
  const fix = firstFix(readiness);
  if (!fix) return null;
  return (
    <View
      accessibilityLiveRegion="polite"
      accessibilityRole="alert"
      style={styles.notice}
      testID="request-readiness"
    >
      <Text style={styles.line}>{fix.line}</Text>
      <View style={styles.button}>
        <Button
          appearance="original-blue"
          fullWidth={false}
          onPress={() => router.push(fix.route)}
          size="sm"
          title={fix.button}
          variant="outline"
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { gap: spacing.sm },
  line: { ...obType.body, color: obColors.ink },
  button: { flexDirection: 'row' },
});
