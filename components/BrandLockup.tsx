import { StyleSheet, Text, View } from 'react-native';

import { BrandEmblem } from '@/components/BrandEmblem';
import { OB_COUNTRY_SHARE, obColors, obType } from '@/theme/original-blue';
import { spacing } from '@/theme/tokens';

const SPOKEN_NAME = 'Dalvenora PH';
const THIN_SPACE = '\u2009';

const sizeSet = (emblem: number, wordmark: number) => ({
  emblem,
  wordmark,
  country: wordmark * OB_COUNTRY_SHARE,
});

export const LOCKUP_SIZES = {
  regular: sizeSet(52, obType.wordmark.fontSize),
  compact: sizeSet(44, 20),
} as const;

type BrandLockupProps = {
  tone?: 'onBlue' | 'onWhite';
  compact?: boolean;
  showWordmark?: boolean;
  testID?: string;
  markTestID?: string;
  wordmarkTestID?: string;
};

/** The emblem followed by the name of the app. The name is part of the drawing: it keeps its size at any font scale. */
export function BrandLockup({
  tone,
  compact = false,
  showWordmark = true,
  testID,
  markTestID = testID && `${testID}-mark`,
  wordmarkTestID = testID && `${testID}-wordmark`,
}: BrandLockupProps) {
  const sizes = compact ? LOCKUP_SIZES.compact : LOCKUP_SIZES.regular;
  const color = tone === 'onBlue' ? obColors.headerInk : obColors.blue;
  const emblem = <BrandEmblem size={sizes.emblem} testID={markTestID} tone={tone} />;

  if (!showWordmark) {
    return (
      <View
        accessible
        accessibilityLabel={SPOKEN_NAME}
        accessibilityRole="image"
        style={styles.row}
        testID={testID}
      >
        {emblem}
      </View>
    );
  }
  return (
    <View style={styles.row} testID={testID}>
      {emblem}
      <Text
        accessibilityLabel={SPOKEN_NAME}
        allowFontScaling={false}
        numberOfLines={1}
        style={[
          styles.wordmark,
          {
            color,
            fontSize: sizes.wordmark,
            letterSpacing: -0.035 * sizes.wordmark,
            lineHeight: Math.round(sizes.wordmark * 1.2),
          },
        ]}
        testID={wordmarkTestID}
      >
        {`Dalvenora${THIN_SPACE}`}
        <Text
          allowFontScaling={false}
          style={[styles.country, { color, fontSize: sizes.country }]}
          testID={testID && `${testID}-country`}
        >
          PH
        </Text>
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { alignItems: 'center', flexDirection: 'row', flexShrink: 1, gap: spacing.sm, minWidth: 0 },
  wordmark: { flexShrink: 1, fontFamily: obType.wordmark.fontFamily },
  country: { fontFamily: obType.country.fontFamily, letterSpacing: 0 },
});
