import { Pressable, StyleSheet, Text, View } from 'react-native';

import {
  VOICE_PAUSED_AWAY_COPY,
  VOICE_THINK_ALOUD_COPY,
  voiceTimeLeftCopy,
} from '@/areas/feedback/bar/bar-copy';
import { useVoiceFeedback } from '@/areas/feedback/useVoiceFeedback';
import {
  borderRadius,
  borderWidth,
  colors,
  elevation,
  spacing,
  typography,
} from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';

/** What a tester has to know just now, under the recording bar. */
export function BarNotices() {
  const feedback = useVoiceFeedback();
  const { phase, minutesLeft, screenshotNotice } = feedback;
  return (
    <>
      {feedback.thinkAloudTipVisible ? (
        <BarNotice
          action={{
            label: 'Got it',
            spoken: 'Dismiss tip',
            onPress: feedback.dismissThinkAloudTip,
            testID: 'voice-think-aloud-dismiss',
          }}
          testID="voice-think-aloud-tip"
          text={VOICE_THINK_ALOUD_COPY}
        />
      ) : null}
      {phase === 'paused' && feedback.pausedWhileAway ? (
        <BarNotice testID="voice-paused-away-notice" text={VOICE_PAUSED_AWAY_COPY} />
      ) : null}
      {phase === 'recording' && feedback.softWarningVisible && minutesLeft !== null ? (
        <BarNotice
          action={{
            label: 'Keep going',
            onPress: feedback.dismissSoftWarning,
            testID: 'voice-soft-warning-keep-going',
          }}
          isWarning
          testID="voice-soft-warning-banner"
          text={voiceTimeLeftCopy(minutesLeft)}
        />
      ) : null}
      {screenshotNotice ? (
        <BarNotice testID="voice-screenshot-notice" text={screenshotNotice} />
      ) : null}
    </>
  );
}

type BarNoticeProps = {
  text: string;
  isWarning?: boolean;
  action?: { label: string; spoken?: string; onPress: () => void; testID: string };
  testID: string;
};

const BarNotice = ({ text, isWarning = false, action, testID }: BarNoticeProps) => (
  <View style={[styles.notice, isWarning && styles.warning]} testID={testID}>
    <Text accessibilityLiveRegion="polite" style={styles.text}>
      {text}
    </Text>
    {action ? (
      <Pressable
        accessibilityLabel={action.spoken ?? action.label}
        accessibilityRole="button"
        onPress={action.onPress}
        style={({ pressed }) => [styles.action, pressed && styles.pressed]}
        testID={action.testID}
      >
        <Text style={styles.actionText}>{action.label}</Text>
      </Pressable>
    ) : null}
  </View>
);

const styles = StyleSheet.create({
  notice: {
    ...elevation.raised,
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderColor: colors.separator,
    borderRadius: borderRadius.md,
    borderWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.sm,
    minHeight: MIN_TOUCH_TARGET,
    paddingHorizontal: spacing.md,
    width: '100%',
  },
  warning: { backgroundColor: colors.warningLight },
  text: { ...typography.footnote, color: colors.text, flex: 1, paddingVertical: spacing.sm },
  action: { justifyContent: 'center', minHeight: MIN_TOUCH_TARGET, minWidth: MIN_TOUCH_TARGET },
  pressed: { opacity: 0.7 },
  actionText: {
    ...typography.subhead,
    color: colors.actionText,
    fontWeight: '700',
    textAlign: 'center',
  },
});
