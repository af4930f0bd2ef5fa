import { StyleSheet, Text, View } from 'react-native';

import { BrandEmblem } from '@/components/BrandEmblem';
import { OB_COUNTRY_SHARE, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

const SPOKEN_NAME = 'Dalvenora PH';
const THIN_SPACE = '\u2009';

const sizeSet = (emblem: number, wordmark: number) => ({
  emblem,
  wordmark,
  country: wordmark * OB_COUNTRY_SHARE,
});

const LOCKUP_SIZES = {
  regular: sizeSet(52, obType.wordmark.fontSize),
  compact: sizeSet(44, 20),
} as const;

/** How far the pin stands from the left of the emblem's square, as a share of it: the pin is what lines up with a page. */
const PIN_INSET = 0.16;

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
  const row = [styles.row, { marginLeft: -Math.round(PIN_INSET * sizes.emblem) }];
  const emblem = <BrandEmblem size={sizes.emblem} testID={markTestID} tone={tone} />;

  if (!showWordmark) {
    return (
      <View
        accessible
        accessibilityLabel={SPOKEN_NAME}
        accessibilityRole="image"
        style={row}
        testID={testID}
      >
        {emblem}
      </View>
    );
  }
  return (
    <View style={row} testID={testID}>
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
