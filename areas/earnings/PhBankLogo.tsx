import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Circle, Path, Rect } from 'react-native-svg';

import { type PhBankVisual, resolveBankVisual } from '@/areas/payments/payment-brand-visuals';
import { obFont } from '@/components/theme/original-blue';

type PhBankLogoProps = {
  bankCode?: string | null;
  /** Tells the bank where there is no code. */
  logoKey?: string | null;
  size?: number;
  testID?: string;
};

/** A bank's badge beside its name: its letters on its colours. */
export function PhBankLogo({ bankCode, logoKey, size = 32, testID }: PhBankLogoProps) {
  const key = bankCode?.trim() || logoKey?.trim() || '';
  const visual = resolveBankVisual(key);
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={[styles.box, { height: size, width: size }]}
      testID={testID ?? `ph-bank-logo-${key.toLowerCase() || 'bank'}`}
    >
      <Svg height={size} style={StyleSheet.absoluteFill} viewBox="0 0 36 36" width={size}>
        {SHAPES[visual.shape](visual)}
      </Svg>
      <Text
        allowFontScaling={false}
        numberOfLines={1}
        style={[styles.monogram, { color: visual.textColor, fontSize: fontSizeOf(visual, size) }]}
      >
        {visual.monogram}
      </Text>
    </View>
  );
}

const fontSizeOf = ({ monogram }: PhBankVisual, size: number): number =>
  monogram.length >= 3
    ? Math.max(8, Math.round(size * 0.27))
    : Math.max(9, Math.round(size * 0.32));

type Colours = Pick<PhBankVisual, 'primaryColor' | 'accentColor'>;

const SHAPES: Record<PhBankVisual['shape'], (colours: Colours) => ReactNode> = {
  circle: ({ primaryColor, accentColor }) => (
    <>
      <Circle cx={18} cy={18} fill={primaryColor} r={17} />
      <Path d="M7 26.5A14 14 0 0 0 29 26.5" fill="none" stroke={accentColor} strokeWidth={2.5} />
    </>
  ),
  shield: ({ primaryColor, accentColor }) => (
    <>
      <Path
        d="M7.5 4H28.5A2.5 2.5 0 0 1 31 6.5V19.3C31 26 25.5 30.3 18 32.5C10.5 30.3 5 26 5 19.3V6.5A2.5 2.5 0 0 1 7.5 4Z"
        fill={primaryColor}
      />
      <Rect fill={accentColor} height={3} rx={1.5} width={22} x={7} y={6} />
    </>
  ),
  diamond: ({ primaryColor, accentColor }) => (
    <>
      <Rect fill={primaryColor} height={34} rx={8} width={34} x={1} y={1} />
      <Path d="M18 3.5L32.5 18L18 32.5L3.5 18Z" fill={accentColor} opacity={0.22} />
      <Rect fill={accentColor} height={3} rx={1.5} width={28} x={4} y={29} />
    </>
  ),
  rounded: ({ primaryColor, accentColor }) => (
    <>
      <Rect fill={primaryColor} height={34} rx={9} width={34} x={1} y={1} />
      <Rect fill={accentColor} height={3.5} rx={1.5} width={28} x={4} y={28.5} />
    </>
  ),
};

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center' },
  monogram: { fontFamily: obFont.extraBold, letterSpacing: -0.3, textAlign: 'center' },
});
