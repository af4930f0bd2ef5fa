import { StyleSheet, Text, View } from 'react-native';

import { bubbleStyles, FAINT_ON_ACCENT } from '@/components/theme/bubbles';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';

type CaseBubbleProps = {
  isMine: boolean;
  speaker: string;
  text: string;
  /** For a screen reader, and under the words unless `hasTime` is false. Empty where there is none yet. */
  time: string;
  hasTime?: boolean;
  testID: string;
};

export const spokenInCase = ({
  speaker,
  time,
  text,
}: Record<'speaker' | 'time' | 'text', string>) =>
  `${[speaker, time].filter(Boolean).join(', ')}. ${text}`;

/** What somebody has said in a support case. */
export function CaseBubble({
  isMine,
  speaker,
  text,
  time,
  hasTime = true,
  testID,
}: CaseBubbleProps) {
  const maxWidth = useResponsive().isPhone ? '82%' : '70%';
  return (
    <View style={[{ maxWidth }, isMine ? styles.atRight : styles.atLeft]}>
      {isMine ? null : (
        <Text aria-hidden style={styles.speaker}>
          {speaker}
        </Text>
      )}
      <View
        accessibilityLabel={spokenInCase({ speaker, time, text })}
        accessible
        style={[
          bubbleStyles.bubble,
          isMine ? [bubbleStyles.mine, styles.mine] : bubbleStyles.theirs,
        ]}
        testID={testID}
      >
        <Text style={[bubbleStyles.words, isMine && styles.onAccent]}>{text}</Text>
        {hasTime && time ? (
          <Text style={[bubbleStyles.time, styles.time, isMine && styles.faintOnAccent]}>
            {time}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  atLeft: { alignItems: 'flex-start', alignSelf: 'flex-start' },
  atRight: { alignItems: 'flex-end', alignSelf: 'flex-end' },
  speaker: { ...obType.small, color: obColors.inkMuted, marginBottom: 2, marginLeft: spacing.md },
  mine: { backgroundColor: obColors.action },
  onAccent: { color: obColors.headerInk },
  time: { alignSelf: 'flex-end', marginTop: 2 },
  faintOnAccent: { color: FAINT_ON_ACCENT },
});
