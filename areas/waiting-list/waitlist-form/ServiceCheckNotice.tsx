import { StyleSheet, Text, View } from 'react-native';

import type { ServiceCheck } from '@/areas/waiting-list/waitlist-form/useWaitlistServices';
import { Button } from '@/components/Button';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

const WORDS = {
  loading: 'Checking your selected service…',
  failed: 'Your selected service couldn’t be checked.',
  gone: 'Your selected service is no longer available. Choose another service.',
} as const;

type ServiceCheckNoticeProps = {
  check: NonNullable<ServiceCheck>;
  onRetry: () => void;
  onGoWithout?: () => void;
};

/** Stands while the service that the person came for isn't certain: nobody joins for the wrong one. */
export function ServiceCheckNotice({ check, onRetry, onGoWithout }: ServiceCheckNoticeProps) {
  return (
    <View accessibilityLiveRegion="polite" style={styles.box}>
      <Text style={styles.text}>{WORDS[check]}</Text>
      {check === 'failed' ? (
        <Button
          appearance="original-blue"
          title="Retry service list"
          size="sm"
          variant="outline"
          onPress={onRetry}
        />
      ) : null}
      {check !== 'loading' && onGoWithout ? (
        <Button
          appearance="original-blue"
          title="Continue without a service"
          size="sm"
          variant="ghost"
          onPress={onGoWithout}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    backgroundColor: obColors.card,
    borderRadius: obRadius.photo,
    gap: spacing.sm,
    padding: spacing.md,
  },
  text: { ...obType.meta, color: obColors.ink },
});
