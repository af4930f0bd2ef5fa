import { StyleSheet, Text, View } from 'react-native';

import { Button } from '@/components/Button';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type RetryLineProps = {
  text: string;
  /** What is missing, where the text says what to do. */
  title?: string;
  onRetry: () => void;
  label?: string;
  /** What a screen reader says in place of the label. */
  spoken?: string;
  isBusy?: boolean;
  /** Stands in place of the text while it is tried again. */
  busyText?: string;
  /** A button under the words, or a button or a link at the end of their line. */
  way?: 'button-below' | 'button' | 'link';
  /** A card around it, "oat" for what keeps people from going on. */
  card?: 'pale' | 'oat';
  /** Of the text. */
  color?: string;
  testID?: string;
};

const VARIANTS = { 'button-below': 'outline', button: 'secondary', link: 'ghost' } as const;

/** One part of a screen that couldn't be loaded, with the way to try it again. */
export function RetryLine({
  text,
  title,
  onRetry,
  label = 'Try again',
  spoken,
  isBusy = false,
  busyText,
  way = 'button-below',
  card,
  color,
  testID,
}: RetryLineProps) {
  const isBelow = way === 'button-below';
  const words = (isBusy && busyText) || text;
  return (
    <View
      style={[
        isBelow ? styles.block : styles.row,
        card && styles.card,
        card && styles[card],
        card && !isBelow && styles.cardRow,
      ]}
      testID={testID}
    >
      {title ? <Text style={styles.title}>{title}</Text> : null}
      <Text
        accessibilityLiveRegion="polite"
        accessibilityRole={words === text ? 'alert' : undefined}
        style={[
          styles.text,
          card && styles.cardText,
          card === 'oat' && styles.oatText,
          (card || way === 'button') && styles.filling,
          color && { color },
        ]}
      >
        {words}
      </Text>
      <Button
        accessibilityLabel={spoken}
        appearance="original-blue"
        disabled={isBusy}
        fullWidth={false}
        onPress={onRetry}
        size="sm"
        style={way === 'link' && styles.link}
        title={label}
        variant={VARIANTS[way]}
      />
    </View>
  );
}

/** On a card of its own, above or among what is there. */
export const RetryCard = (props: Omit<RetryLineProps, 'card' | 'way'>) => (
  <RetryLine card="pale" way="link" {...props} />
);

const styles = StyleSheet.create({
  block: { alignItems: 'flex-start', gap: spacing.sm },
  row: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  card: { borderRadius: obRadius.card, padding: spacing.base },
  pale: { backgroundColor: obColors.card },
  oat: { backgroundColor: obColors.oat, padding: spacing.md },
  cardRow: { paddingVertical: spacing.sm },
  title: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.body, color: obColors.inkBody, flexShrink: 1 },
  cardText: obType.meta,
  oatText: { color: obColors.oatInk },
  filling: { flexGrow: 1 },
  // Its words end where the line ends, not its target.
  link: { marginLeft: -spacing.xs, marginRight: -spacing.md },
});
