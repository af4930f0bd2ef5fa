import { StyleSheet, Text, View } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

const LIST_ITEM = /^(•|\d+\.) (.+)$/;

/** The plain text of a legal document, laid out to be read: the lines of a list item stand under each other. */
export function LegalText({ text }: { text: string }) {
  return (
    <View style={styles.blocks}>
      {text.split('\n\n').map((block, index) => (
        <View key={index} style={styles.lines}>
          {block.split('\n').map((line, position) => (
            <Line key={position} text={line} />
          ))}
        </View>
      ))}
    </View>
  );
}

function Line({ text }: { text: string }) {
  const [, mark, item] = LIST_ITEM.exec(text) ?? [];
  if (!mark)
    return (
      <Text selectable style={styles.text}>
        {text}
      </Text>
    );
  return (
    <View accessible style={styles.item}>
      <Text aria-hidden={mark === '•'} style={[styles.text, styles.mark]}>
        {mark}
      </Text>
      <Text selectable style={[styles.text, styles.filling]}>
        {item}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  blocks: { gap: spacing.base },
  lines: { gap: spacing.sm },
  item: { flexDirection: 'row', gap: spacing.sm },
  text: { ...obType.body, color: obColors.inkBody },
  mark: { color: obColors.action, fontVariant: ['tabular-nums'] },
  filling: { flex: 1 },
});
