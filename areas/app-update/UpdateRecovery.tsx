import { StyleSheet, Text, View } from 'react-native';

import type { UpdaterView } from '@/areas/app-update/apk-updater.service';
import { browserHelpText, browserOpenedText, UPDATE_COPY } from '@/areas/app-update/update-copy';
import { Button, type ButtonSize } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { colors, spacing, typography } from '@/components/theme/tokens';

type UpdaterProps = { updater: UpdaterView };
type RecoveryProps = UpdaterProps & { showAllowInstalls: boolean; size?: ButtonSize };

const IN_VAIN: ReadonlySet<UpdaterView['phase']> = new Set([
  'error',
  'not-finished',
  'restart-needed',
]);

/** Whether the update was tried before and not installed. */
export const wantsRetry = ({ phase, previousAttemptUnfinished }: UpdaterView): boolean =>
  IN_VAIN.has(phase) || previousAttemptUnfinished;

/** Why an update may not have finished, and what to do about it. */
export function UpdateReasons() {
  return (
    <View style={styles.reasons}>
      <Text style={styles.text}>{UPDATE_COPY.reasonsIntro}</Text>
      {UPDATE_COPY.reasons.map((reason) => (
        <View key={reason} style={styles.reason}>
          <Text style={styles.text}>•</Text>
          <Text style={[styles.text, styles.reasonText]}>{reason}</Text>
        </View>
      ))}
    </View>
  );
}

export function UpdateRecoveryButtons({ updater, showAllowInstalls, size = 'md' }: RecoveryProps) {
  return (
    <>
      {showAllowInstalls ? (
        <Button
          title="Allow installs"
          variant="outline"
          size={size}
          onPress={updater.allowInstalls}
        />
      ) : null}
      <Button
        title="Download in browser instead"
        variant="outline"
        size={size}
        onPress={updater.downloadInBrowser}
      />
    </>
  );
}

export function BrowserHelpText({ updater }: UpdaterProps) {
  return (
    <Text style={styles.help}>
      {updater.browserOpened
        ? browserOpenedText(updater.fileName)
        : browserHelpText(updater.fileName)}
    </Text>
  );
}

export const UpdateActionError = ({ updater }: UpdaterProps) => (
  <FormError text={updater.actionError} />
);

export function UpdateRecoveryActions({ updater, showAllowInstalls, size = 'md' }: RecoveryProps) {
  return (
    <View style={styles.actions}>
      <UpdateRecoveryButtons updater={updater} showAllowInstalls={showAllowInstalls} size={size} />
      <BrowserHelpText updater={updater} />
      <UpdateActionError updater={updater} />
    </View>
  );
}

const styles = StyleSheet.create({
  reasons: { gap: spacing.sm, alignSelf: 'stretch' },
  reason: { flexDirection: 'row', gap: spacing.sm },
  reasonText: { flex: 1 },
  text: { ...typography.bodySmall, color: colors.text },
  help: { ...typography.caption, color: colors.textSecondary },
  actions: { gap: spacing.md, alignSelf: 'stretch' },
});
