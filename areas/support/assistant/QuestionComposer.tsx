import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import type { AssistantState } from '@/areas/support/assistant/assistant';
import { canAsk, isUrgent, lengthNotice } from '@/areas/support/assistant/assistant-rules';
import type { Assistant } from '@/areas/support/assistant/useAssistant';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { MessageField } from '@/components/MessageField';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { useBottomBarPadding } from '@/hooks/useKeyboardShown';

type QuestionComposerProps = {
  assistant: Assistant;
  state: AssistantState;
  columnStyle: StyleProp<ViewStyle>;
};

/** Where a question is written: a short one for the automated help, a long one for a person. */
export function QuestionComposer({ assistant, state, columnStyle }: QuestionComposerProps) {
  const { text, turns, topic, busy, isUnsure, error } = state;
  const isBlocked = busy !== null || isUnsure;
  const notice = lengthNotice(text, assistant.longestText);
  return (
    <View style={[styles.bar, { paddingBottom: useBottomBarPadding(spacing.md) }]}>
      <View style={[styles.column, columnStyle]}>
        <FormError appearance="original-blue" text={error} />
        {notice ? (
          <Text accessibilityLiveRegion="polite" style={styles.notice}>
            {notice}
          </Text>
        ) : null}
        <View style={styles.line}>
          <MessageField
            editable={!isBlocked}
            label="Your question for support"
            maxHeight={112}
            maxLength={assistant.longestText}
            onChangeText={assistant.write}
            placeholder="Your question"
            value={text}
          />
          <Button
            appearance="original-blue"
            disabled={isBlocked || !canAsk(text)}
            fullWidth={false}
            loading={busy === 'answer'}
            onPress={assistant.askTyped}
            size="sm"
            title="Ask"
            variant={isUrgent(topic, turns.at(-1)?.reason) ? 'secondary' : 'primary'}
          />
        </View>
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
  column: { gap: spacing.sm },
  line: { alignItems: 'flex-end', flexDirection: 'row', gap: spacing.sm },
  notice: { ...obType.meta, color: obColors.inkBody },
});
