import { useRouter } from 'expo-router';
import { ScrollView, StyleSheet, Text } from 'react-native';

import {
  REQUEST_HELP_CUE,
  REQUEST_NO_SERVICE_ACTION,
  REQUEST_NO_SERVICE_LINE,
  REQUEST_NO_SERVICE_TITLE,
} from '@/areas/requests/request-copy';
import { useFormLayout } from '@/areas/requests/request-form/RequestFormPage';
import { Button } from '@/components/Button';
import { ObHelpCue } from '@/components/ObHelpCue';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';

/** The form was opened without anything to ask for. */
export function NoService() {
  const router = useRouter();
  const { gutter } = useFormLayout();
  return (
    <ScrollView
      contentContainerStyle={[styles.state, { paddingHorizontal: gutter }]}
      testID="request-no-service"
    >
      <Text accessibilityRole="header" style={styles.title}>
        {REQUEST_NO_SERVICE_TITLE}
      </Text>
      <Text style={styles.line}>{REQUEST_NO_SERVICE_LINE}</Text>
      <Button
        appearance="original-blue"
        onPress={() => router.replace(Routes.CUSTOMER.SERVICES)}
        testID="request-see-services"
        title={REQUEST_NO_SERVICE_ACTION}
      />
      <ObHelpCue
        label={REQUEST_HELP_CUE}
        onPress={() => router.push(Routes.CUSTOMER.HELP)}
        testID="request-help-cue"
      />
    </ScrollView>
  );
}

/** Somebody signed out or changed accounts since the form was opened. */
export function SessionEnded() {
  const router = useRouter();
  const { gutter } = useFormLayout();
  return (
    <ScrollView
      contentContainerStyle={[styles.state, { paddingHorizontal: gutter }]}
      testID="request-session-ended"
    >
      <Text accessibilityRole="header" style={styles.title}>
        Your sign-in changed.
      </Text>
      <Text style={styles.line}>
        Start again from Home so your request matches your current account.
      </Text>
      <Button
        appearance="original-blue"
        onPress={() => router.replace(Routes.TABS.HOME)}
        title="Go to Home"
      />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  state: {
    alignSelf: 'center',
    gap: spacing.base,
    maxWidth: 480,
    paddingVertical: spacing.xl,
    width: '100%',
  },
  title: { ...obType.titleLarge, color: obColors.ink },
  line: { ...obType.body, color: obColors.inkBody },
});
