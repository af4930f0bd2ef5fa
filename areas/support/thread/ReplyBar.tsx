import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { supportChatRoute } from '@/areas/support/support-route-params';
import { supportFinishedLine } from '@/areas/support/support-thread';
import { getSupportFollowUpParams } from '@/areas/support/thread/related-records';
import type { ReplyInWork } from '@/areas/support/thread/useReply';
import { useSupportRole } from '@/areas/support/thread/useSupportRole';
import { Button } from '@/components/Button';
import { IconButton } from '@/components/IconButton';
import { FormError } from '@/components/FormError';
import { Send } from '@/components/icons';
import { MessageField } from '@/components/MessageField';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { useBottomBarPadding } from '@/hooks/useKeyboardShown';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { getSupportStatusLabel } from '@/services/support/support-ticket.service';
import type { SupportTicket } from '@/services/support/support-ticket.types';
import { formatDateTime } from '@/utils/manila-date';

type ReplyBarProps = {
  ticket: SupportTicket;
  role: string | null | undefined;
  reply: ReplyInWork;
  /** The chat is being closed. */
  isClosing: boolean;
};

/** Where one answers the support team, or goes on in a new case when this one takes nothing more. */
export function ReplyBar({ ticket, role, reply, isClosing }: ReplyBarProps) {
  const paddingBottom = useBottomBarPadding(spacing.sm);
  const paddingHorizontal = usePhoneGutter();
  const statusLabel = getSupportStatusLabel(ticket.status, role);
  return (
    <View style={[styles.bar, { paddingBottom, paddingHorizontal }]}>
      {reply.isFinished ? (
        <Finished reply={reply} statusLabel={statusLabel} ticket={ticket} />
      ) : (
        <Composer isClosing={isClosing} reply={reply} statusLabel={statusLabel} />
      )}
    </View>
  );
}

function Finished({
  ticket,
  reply,
  statusLabel,
}: Pick<ReplyBarProps, 'ticket' | 'reply'> & { statusLabel: string }) {
  const router = useRouter();
  const role = useSupportRole();
  // What was typed while the case closed goes along.
  const description = reply.draft.trim();
  const startAnew = () =>
    router.push(supportChatRoute({ ...getSupportFollowUpParams(ticket, role), description }));
  return (
    <View style={styles.finished} testID="support-finished">
      <Text aria-live="polite" style={styles.words}>
        {supportFinishedLine(ticket.status, statusLabel)}
      </Text>
      <Button appearance="original-blue" onPress={startAnew} title="New request" />
    </View>
  );
}

function Composer({
  reply,
  isClosing,
  statusLabel,
}: Pick<ReplyBarProps, 'reply' | 'isClosing'> & { statusLabel: string }) {
  const { draft, state, isSending, isUnsure, error } = reply;
  const canSend = draft.trim() !== '' && !isClosing;
  return (
    <View style={styles.composer} testID="support-composer">
      {state.kind === 'reopenable' ? (
        <Text style={styles.words} testID="support-reopen-note">
          {`${statusLabel}. Reply by ${formatDateTime(state.until)} to reopen it.`}
        </Text>
      ) : null}
      <FormError appearance="original-blue" testID="support-send-error" text={error} />
      <View style={styles.writing}>
        <MessageField
          editable={!isSending && !isUnsure}
          label="Message"
          maxHeight={120}
          maxLength={5000}
          onChangeText={reply.write}
          placeholder="Write a message…"
          value={draft}
        />
        <IconButton
          color={canSend || isSending ? obColors.headerInk : obColors.disabledInk}
          disabled={!canSend}
          fill={canSend || isSending ? obColors.action : obColors.disabled}
          icon={Send}
          isBusy={isSending}
          label={isUnsure ? 'Retry message' : 'Send message'}
          onPress={reply.send}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    backgroundColor: obColors.surface,
    borderTopColor: obColors.line,
    borderTopWidth: borderWidth.thin,
    paddingTop: spacing.sm,
  },
  finished: { gap: spacing.md, paddingTop: spacing.xs },
  composer: { gap: spacing.sm },
  words: { ...obType.meta, color: obColors.inkBody },
  writing: { alignItems: 'flex-end', flexDirection: 'row', gap: spacing.sm },
});
