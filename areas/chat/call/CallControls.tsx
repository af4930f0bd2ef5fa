import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { type CallStage, isOver } from '@/areas/chat/call/call-state';
import type { useCall } from '@/areas/chat/call/useCall';
import {
  Headphones,
  type IconComponent,
  MessageSquare,
  Mic,
  PhoneIncoming,
  PhoneOff,
} from '@/components/icons';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** What can be done about a call at its stage. */
export function CallControls({ call }: { call: ReturnType<typeof useCall> }) {
  return call.stage === 'called' ? <RingingControls call={call} /> : <OtherControls call={call} />;
}

function RingingControls({ call }: { call: ReturnType<typeof useCall> }) {
  return (
    <View style={styles.row}>
      <CallAction
        color={obColors.danger}
        icon={PhoneOff}
        isOff={call.isBusy}
        label="Decline"
        onPress={call.decline}
        spoken="Decline call"
        testID="call-decline-button"
      />
      <CallAction
        color={obColors.action}
        icon={PhoneIncoming}
        isOff={call.isBusy}
        label="Answer"
        onPress={call.answer}
        spoken="Answer call"
        testID="call-answer-button"
      />
    </View>
  );
}

const endWords = (stage: CallStage) =>
  isOver(stage)
    ? { label: 'Back to chat', spoken: 'Close call screen', icon: MessageSquare }
    : { label: 'End call', spoken: 'End call', icon: PhoneOff };

function OtherControls({ call }: { call: ReturnType<typeof useCall> }) {
  return (
    <View style={styles.controls}>
      <View style={styles.row}>
        <DeadToggle
          icon={Mic}
          label="Mute"
          spoken="Mute microphone unavailable"
          testID="call-mute-button"
        />
        <DeadToggle
          icon={Headphones}
          label="Speaker"
          spoken="Speaker audio unavailable"
          testID="call-speaker-button"
        />
      </View>
      <View style={styles.row}>
        <CallAction
          {...endWords(call.stage)}
          color={obColors.danger}
          isBusy={call.isBusy}
          isOff={call.isBusy}
          onPress={isOver(call.stage) ? call.leave : call.end}
          testID="call-end-button"
        />
      </View>
    </View>
  );
}

type ActionProps = {
  label: string;
  spoken: string;
  icon: IconComponent;
  color: string;
  isOff: boolean;
  /** A spinner stands in place of the words. */
  isBusy?: boolean;
  onPress: () => void;
  testID: string;
};

function CallAction({
  label,
  spoken,
  icon: Icon,
  color,
  isOff,
  isBusy = false,
  onPress,
  testID,
}: ActionProps) {
  const ink = isOff ? obColors.disabledInk : obColors.headerInk;
  return (
    <Pressable
      accessibilityLabel={spoken}
      accessibilityRole="button"
      aria-busy={isBusy}
      aria-disabled={isOff}
      disabled={isOff}
      onPress={() => onPress()}
      style={({ pressed }) => [
        styles.action,
        { backgroundColor: isOff ? obColors.disabled : color },
        pressed && styles.pressed,
      ]}
      testID={testID}
    >
      {isBusy ? (
        <ActivityIndicator color={ink} size="small" />
      ) : (
        <>
          <Icon color={ink} size={20} />
          <Text maxFontSizeMultiplier={2} style={[styles.actionLabel, { color: ink }]}>
            {label}
          </Text>
        </>
      )}
    </Pressable>
  );
}

type ToggleProps = { label: string; spoken: string; icon: IconComponent; testID: string };

/** Stands where a call with sound will have it. */
function DeadToggle({ label, spoken, icon: Icon, testID }: ToggleProps) {
  return (
    <View
      accessibilityLabel={spoken}
      accessibilityRole="button"
      accessible
      aria-disabled
      style={styles.toggle}
      testID={testID}
    >
      <Icon color={obColors.disabledInk} size={22} />
      <Text maxFontSizeMultiplier={2} style={styles.toggleLabel}>
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  controls: { gap: spacing.base },
  row: { flexDirection: 'row', gap: spacing.md },
  action: {
    alignItems: 'center',
    borderRadius: obRadius.button,
    flex: 1,
    flexDirection: 'row',
    gap: spacing.sm,
    justifyContent: 'center',
    minHeight: obSize.button,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.sm,
  },
  actionLabel: { ...obType.button, flexShrink: 1 },
  pressed: { opacity: 0.7 },
  toggle: {
    alignItems: 'center',
    backgroundColor: obColors.disabled,
    borderRadius: obRadius.button,
    flex: 1,
    gap: spacing.xs,
    justifyContent: 'center',
    minHeight: obSize.target,
    paddingVertical: spacing.md,
  },
  toggleLabel: { ...obType.metaStrong, color: obColors.disabledInk },
});
