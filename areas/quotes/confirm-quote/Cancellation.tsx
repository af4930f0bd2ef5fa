import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';

import { NamedBox } from '@/components/NamedBox';
import { TextLink } from '@/components/TextLink';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { cancellationPolicyQuery } from '@/services/bookings/booking.cache';
import {
  CANCELLATION_LINK,
  policyToConfirmSummary,
} from '@/services/bookings/cancellation-policy.service';

export function Cancellation() {
  const router = useRouter();
  const { data, isError } = useQuery(cancellationPolicyQuery);
  const intro = data
    ? policyToConfirmSummary(data).intro
    : isError && 'Could not load the policy. Read it on the Terms page.';
  return (
    <NamedBox accessibilityLabel="Cancellation" style={styles.section}>
      <Text style={styles.label}>Cancellation</Text>
      {intro ? (
        <Text style={styles.text}>{intro}</Text>
      ) : (
        <ActivityIndicator color={obColors.action} size="small" style={styles.start} />
      )}
      <TextLink
        appearance="original-blue"
        onPress={() => router.push({ pathname: Routes.CUSTOMER.TERMS, params: { tab: 'terms' } })}
        role="link"
        style={styles.start}
        text={CANCELLATION_LINK}
      />
    </NamedBox>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.xs },
  label: { ...obType.metaStrong, color: obColors.inkBody },
  text: { ...obType.body, color: obColors.ink },
  start: { alignSelf: 'flex-start', marginVertical: 0 },
});
