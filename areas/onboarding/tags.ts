import { StyleSheet, type TextStyle } from 'react-native';

import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

const TAG: TextStyle = {
  ...obType.small,
  alignSelf: 'flex-start',
  borderRadius: obRadius.tag,
  maxWidth: '100%',
  overflow: 'hidden',
  paddingHorizontal: spacing.sm,
  paddingVertical: spacing.xs,
};

/** Words of advice on a ground of their own: green for what is good to know, brown for what is still to do. */
export const tags = StyleSheet.create({
  sage: { ...TAG, backgroundColor: obColors.sage, color: obColors.sageInk },
  oat: { ...TAG, backgroundColor: obColors.oat, color: obColors.oatInk },
});
