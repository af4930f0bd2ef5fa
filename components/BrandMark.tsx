import { StyleSheet, View } from 'react-native';

import { House } from '@/components/icons';
import { colors } from '@/components/theme/tokens';

export const BRAND_BLUE = colors.brand;

const MIN_SIDE = 24;

type BrandMarkProps = { tone: 'onDark' | 'onLight'; size?: number; testID?: string };

/** A house on a rounded tile. The name of the app stands beside it as text, so a screen reader passes over the mark. */
export function BrandMark({ tone, size = 48, testID }: BrandMarkProps) {
  const side = Math.max(MIN_SIDE, size);
  const inset = Math.round((side - (side * 7) / 12) / 2);
  const [tileColor, houseColor] =
    tone === 'onDark' ? [colors.white, BRAND_BLUE] : [BRAND_BLUE, colors.white];
  return (
    <View
      aria-hidden
      style={[
        styles.tile,
        { backgroundColor: tileColor, borderRadius: side / 8, height: side, width: side },
      ]}
      testID={testID}
    >
      <House color={houseColor} size={side - 2 * inset} />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { alignItems: 'center', flexShrink: 0, justifyContent: 'center' },
});
