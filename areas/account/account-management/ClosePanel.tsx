import type { ReactElement } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import {
  CLOSE_ACCOUNT_LABEL,
  KEEP_ACCOUNT_LABEL,
  scheduledLines,
} from '@/areas/account/account-management/closing-words';
import type { AccountClosing } from '@/areas/account/account-management/useAccountClosing';
import { LegalText } from '@/areas/legal/LegalText';
import { Button } from '@/components/Button';
import { ConfirmModal } from '@/components/ConfirmModal';
import { Clock } from '@/components/icons';
import { Input } from '@/components/Input';
import { NamedBox } from '@/components/NamedBox';
import { Revealed } from '@/components/RevealingScrollView';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import {
  type AccountDeletionStatus,
  isClosingScheduled,
} from '@/services/account/account-data.service';

const CHECKLIST = `• All active bookings must be completed or cancelled
• Wallet balance must be zero
• 30-day cooling-off period applies
• Your public profile will be deactivated and anonymized
• Records that must be retained are kept only for their required purpose`;

type ClosePanelProps = {
  closing: AccountClosing;
  /** What happens to an account that is closed. */
  about: string;
  /** Something else has to be read before closing is offered. */
  isWaiting?: boolean;
  /** Stands here when nobody knows whether the account is closing. */
  unknown: ReactElement;
  /** Why it can't be closed now, in place of the button. */
  obstacle?: ReactElement | null;
};

/** Closing the account, or keeping one that is about to close. */
export function ClosePanel({ closing, ...offer }: ClosePanelProps) {
  const { question } = closing;
  return (
    <NamedBox accessibilityLabel={CLOSE_ACCOUNT_LABEL} role="group" style={styles.panel}>
      <Text accessibilityRole="header" style={styles.title}>
        {CLOSE_ACCOUNT_LABEL}
      </Text>
      <PanelBody closing={closing} {...offer} />
      <ConfirmModal
        confirmLabel={CLOSE_ACCOUNT_LABEL}
        destructive
        message="This will schedule account deactivation and anonymization after a 30-day cooling-off period. Some records may be retained where required. You must have no active bookings and zero wallet balance."
        onCancel={() => closing.ask(null)}
        onConfirm={closing.confirm}
        title={`${CLOSE_ACCOUNT_LABEL}?`}
        visible={question === 'close'}
      />
      <ConfirmModal
        cancelLabel="No"
        confirmLabel={KEEP_ACCOUNT_LABEL}
        message="Cancel the deactivation request and keep your account?"
        onCancel={() => closing.ask(null)}
        onConfirm={closing.confirm}
        title={`${KEEP_ACCOUNT_LABEL}?`}
        visible={question === 'keep'}
      />
    </NamedBox>
  );
}

function PanelBody({ closing, about, isWaiting, unknown, obstacle }: ClosePanelProps) {
  const { data, isFetching, isLoadingError } = closing.status;
  if (isWaiting || (isFetching && data === undefined)) {
    return (
      <ActivityIndicator
        accessibilityLabel="Loading your account status"
        color={obColors.action}
        size="large"
      />
    );
  }
  // What was read before stays when a later read fails.
  if (isLoadingError) return unknown;
  if (data && isClosingScheduled(data)) return <Scheduled closing={closing} scheduled={data} />;
  return (
    <>
      <Text style={styles.words}>{about}</Text>
      <LegalText text={CHECKLIST} />
      {obstacle ?? <CloseForm closing={closing} />}
    </>
  );
}

type ScheduledProps = { closing: AccountClosing; scheduled: AccountDeletionStatus };

function Scheduled({ closing, scheduled }: ScheduledProps) {
  return (
    <>
      <View accessible style={styles.notice}>
        <Clock color={obColors.oatInk} size={20} />
        <View style={styles.noticeWords}>
          <Text style={styles.noticeTitle}>Closing scheduled</Text>
          {scheduledLines(scheduled, closing.status.dataUpdatedAt).map((line) => (
            <Text key={line} style={styles.noticeText}>
              {line}
            </Text>
          ))}
        </View>
      </View>
      {scheduled.reason ? <Text style={styles.words}>Reason: {scheduled.reason}</Text> : null}
      <Button
        appearance="original-blue"
        loading={closing.isKeeping}
        onPress={() => closing.ask('keep')}
        title={KEEP_ACCOUNT_LABEL}
        variant="outline"
      />
    </>
  );
}

function CloseForm({ closing }: { closing: AccountClosing }) {
  const { isClosing } = closing;
  if (!closing.isFormOpen) {
    return (
      <Button
        appearance="original-blue"
        loading={isClosing}
        onPress={closing.openForm}
        title={CLOSE_ACCOUNT_LABEL}
        variant="destructiveText"
      />
    );
  }
  return (
    <Revealed>
      <Input
        accessibilityLabel="Reason for leaving, optional"
        appearance="original-blue"
        editable={!isClosing}
        label="Reason for leaving (optional)"
        maxLength={1000}
        multiline
        numberOfLines={3}
        onChangeText={closing.setReason}
        placeholder="Tell us why you're leaving..."
        value={closing.reason}
      />
      {closing.refusal ? <Text style={styles.refusal}>{closing.refusal}</Text> : null}
      <View style={styles.actions}>
        <Button
          appearance="original-blue"
          loading={isClosing}
          onPress={() => closing.ask('close')}
          title={CLOSE_ACCOUNT_LABEL}
          variant="destructive"
        />
        <Button
          appearance="original-blue"
          disabled={isClosing}
          onPress={closing.closeForm}
          title={KEEP_ACCOUNT_LABEL}
          variant="ghost"
        />
      </View>
    </Revealed>
  );
}

const styles = StyleSheet.create({
  panel: { gap: spacing.md },
  title: { ...obType.title, color: obColors.danger },
  words: { ...obType.body, color: obColors.inkBody },
  notice: {
    backgroundColor: obColors.oat,
    borderRadius: obRadius.card,
    flexDirection: 'row',
    gap: spacing.md,
    padding: spacing.base,
  },
  noticeWords: { flex: 1, gap: spacing.xs },
  noticeTitle: { ...obType.bodyStrong, color: obColors.oatInk },
  noticeText: { ...obType.meta, color: obColors.ink },
  refusal: { ...obType.meta, color: obColors.danger, marginBottom: spacing.base },
  actions: { gap: spacing.sm },
});
