import type { Ref } from 'react';
import { StyleSheet } from 'react-native';

import { colors, borderRadius, borderWidth } from '@/components/theme/tokens';
import { DrawingPad, type DrawingPadHandle } from '@/platform/drawing-pad';

type SignaturePadProps = {
  ref?: Ref<DrawingPadHandle>;
  onBegin: () => void;
};

export const SignaturePad = ({ ref, onBegin }: SignaturePadProps) => (
  <DrawingPad
    ref={ref}
    accessibilityLabel="Signature box"
    color={colors.text}
    onBegin={onBegin}
    style={styles.box}
  />
);

const styles = StyleSheet.create({
  box: {
    backgroundColor: colors.surface,
    borderColor: colors.borderInput,
    borderRadius: borderRadius.md,
    borderWidth: borderWidth.thin,
    height: 180,
    overflow: 'hidden',
  },
});
