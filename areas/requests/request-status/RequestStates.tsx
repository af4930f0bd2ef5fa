import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { REQUEST_HELP_CUE } from '@/areas/job-state/customer-requests-copy';
import { Button } from '@/components/Button';
import { LiveBox } from '@/components/LiveBox';
import { LoadingBlock } from '@/components/LoadingBlock';
import { ObHelpCue } from '@/components/ObHelpCue';
import { Skeleton } from '@/components/Skeleton';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';

export function RequestHelpCue() {
  const router = useRouter();
  return (
    <ObHelpCue
      label={REQUEST_HELP_CUE}
      onPress={() => router.push(Routes.CUSTOMER.HELP)}
      testID="request-detail-help-cue"
    />
  );
}

export function RequestLoading() {
  return (
    <LoadingBlock name="Loading your request" style={styles.loading}>
      <Skeleton borderRadius={obRadius.cardLarge} height={SUMMARY_HEIGHT} width="100%" />
      <Skeleton height={28} width="80%" />
      <Skeleton height={18} width="60%" />
    </LoadingBlock>
  );
}

type RequestMessageProps = {
  title: string;
  action: string;
  actionSpoken?: string;
  onAction: () => void;
};

/** In place of a request that can't be shown. */
export function RequestMessage({ title, action, actionSpoken, onAction }: RequestMessageProps) {
  return (
    <>
      <LiveBox accessibilityLiveRegion="assertive" accessibilityRole="alert">
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
      </LiveBox>
      <Button
        accessibilityLabel={actionSpoken ?? action}
        appearance="original-blue"
        onPress={onAction}
        title={action}
      />
      <RequestHelpCue />
    </>
  );
}

/** What the card over a request takes with words of the usual length. */
const SUMMARY_HEIGHT = 148;

const styles = StyleSheet.create({
  loading: { gap: spacing.base },
  title: { ...obType.titleLarge, color: obColors.ink },
});
