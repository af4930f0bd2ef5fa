import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { Button } from '@/components/Button';
import { ObHelpCue } from '@/components/ObHelpCue';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { HOME_HELP_CUE } from '@/constants/home-copy';
import { Routes } from '@/constants/routes';

type PageNoticeProps = {
  title: string;
  line: string;
  action?: { label: string; spoken?: string; onPress: () => void; testID?: string };
  /** Tells of a failure or an outcome that nobody asked to see. */
  isAlert?: boolean;
  testID?: string;
  helpTestID?: string;
};

/** What stands in place of services: why there are none, and what to do about it. */
export function PageNotice(props: PageNoticeProps) {
  const { title, line, action, isAlert, testID, helpTestID } = props;
  const router = useRouter();
  return (
    <View
      accessibilityLiveRegion={isAlert ? 'polite' : undefined}
      style={styles.notice}
      testID={testID}
    >
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      <Text style={styles.line}>{line}</Text>
      <View style={styles.actions}>
        {action ? (
          <Button
            accessibilityLabel={action.spoken}
            appearance="original-blue"
            fullWidth={false}
            onPress={action.onPress}
            testID={action.testID}
            title={action.label}
          />
        ) : null}
        <ObHelpCue
          label={HOME_HELP_CUE}
          onPress={() => router.push(Routes.CUSTOMER.HELP)}
          style={action && styles.besideButton}
          testID={helpTestID}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { gap: spacing.sm, paddingVertical: spacing.base },
  title: { ...obType.titleLarge, color: obColors.ink },
  line: { ...obType.body, color: obColors.inkBody },
  actions: {
    alignItems: 'center',
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing.md,
    marginTop: spacing.sm,
  },
  besideButton: { minHeight: obSize.button },
});
