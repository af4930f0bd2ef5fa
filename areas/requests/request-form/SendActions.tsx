import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import {
  keepLastWordsTogether,
  REQUEST_FIX_RED,
  REQUEST_REASSURANCE,
  REQUEST_SEND,
  REQUEST_SENDING,
  REQUEST_STILL_ADDING,
  REQUEST_STILL_RECORDING,
} from '@/areas/requests/request-copy';
import { COMPUTER_BUTTON_MAX } from '@/components/Button';
import { Check } from '@/components/icons';
import { LiveBox } from '@/components/LiveBox';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';

type SendActionsProps = {
  /** The customer pressed Send, and something on the form has to be put right first. */
  hasProblems: boolean;
  areQuestionsReady: boolean;
  sendError: string | null;
  uploads: Pick<JobMediaUploads, 'isUploading' | 'isRecording'>;
  isSending: boolean;
  onSend: () => void;
  /** What the button says in place of "Send request". */
  title?: string;
  /** They stand beside the form, not under it. */
  isInRail?: boolean;
  testID?: string;
};

export function SendActions({
  hasProblems,
  areQuestionsReady,
  sendError,
  uploads: { isUploading, isRecording },
  isSending,
  onSend,
  title = REQUEST_SEND,
  isInRail = false,
  testID = 'request-send',
}: SendActionsProps) {
  const { isPhone } = useResponsive();
  const isBlocked = isSending || isUploading || !areQuestionsReady;
  const showFixLine = hasProblems && areQuestionsReady && !isUploading;
  const problem = showFixLine ? REQUEST_FIX_RED : isSending ? null : sendError;
  return (
    <View style={styles.actions}>
      {problem ? (
        <Text
          accessibilityLiveRegion="polite"
          style={styles.problem}
          testID={showFixLine ? 'request-fix-line' : 'request-send-failed'}
        >
          {problem}
        </Text>
      ) : null}
      {isUploading ? (
        <LiveBox style={styles.row}>
          {isRecording ? null : <ActivityIndicator color={obColors.action} size="small" />}
          <Text style={styles.line}>
            {isRecording ? REQUEST_STILL_RECORDING : REQUEST_STILL_ADDING}
          </Text>
        </LiveBox>
      ) : null}
      <View style={styles.row} testID="request-reassurance">
        <View aria-hidden>
          <Check color={obColors.successInk} size={18} />
        </View>
        <Text style={styles.line}>{keepLastWordsTogether(REQUEST_REASSURANCE)}</Text>
      </View>
      <Pressable
        accessibilityLabel={isSending ? REQUEST_SENDING : REQUEST_SEND}
        accessibilityRole="button"
        aria-busy={isSending}
        aria-disabled={isBlocked}
        disabled={isBlocked}
        onPress={onSend}
        style={({ pressed }) => [
          styles.send,
          !isPhone && !isInRail && styles.wide,
          pressed && styles.pressed,
          isBlocked && !isSending && styles.off,
        ]}
        testID={testID}
      >
        {isSending ? (
          <View style={styles.row} testID="request-sending">
            <ActivityIndicator color={obColors.headerInk} size="small" />
            <Text style={styles.sendText}>{REQUEST_SENDING}</Text>
          </View>
        ) : (
          <Text style={[styles.sendText, isBlocked && styles.offText]}>{title}</Text>
        )}
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  actions: { gap: spacing.sm },
  problem: { ...obType.metaStrong, color: obColors.danger },
  row: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  line: { ...obType.small, color: obColors.inkBody, flexShrink: 1 },
  send: {
    alignItems: 'center',
    backgroundColor: obColors.action,
    borderRadius: obRadius.button,
    justifyContent: 'center',
    minHeight: obSize.button,
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.md,
    width: '100%',
  },
  wide: { alignSelf: 'center', maxWidth: COMPUTER_BUTTON_MAX },
  pressed: { backgroundColor: obColors.actionPressed },
  off: { backgroundColor: obColors.disabled },
  sendText: { ...obType.button, color: obColors.headerInk, textAlign: 'center' },
  offText: { color: obColors.disabledInk },
});
