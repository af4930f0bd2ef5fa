import { StyleSheet } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';

/** The other side's photo beside a bubble, and the badge of the support team. */
export const SENDER_PHOTO_SIZE = 28;
/** On a bubble filled with the accent colour. */
export const FAINT_ON_ACCENT = 'rgba(255, 255, 255, 0.85)';

const CORNER = 18;
/** The corner that points at whoever speaks. */
const SPEAKING_CORNER = 6;

/** What all bubbles have in common. */
export const bubbleStyles = StyleSheet.create({
  row: { alignItems: 'flex-end', flexDirection: 'row' },
  photoSlot: { marginRight: spacing.sm, width: SENDER_PHOTO_SIZE },
  /** The share of the row that a bubble may take. */
  share: { alignItems: 'flex-start', flexShrink: 1, maxWidth: '78%' },
  bubble: {
    borderRadius: CORNER,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  mine: { borderBottomRightRadius: SPEAKING_CORNER },
  theirs: { backgroundColor: obColors.soft, borderBottomLeftRadius: SPEAKING_CORNER },
  framed: {
    backgroundColor: obColors.surface,
    borderBottomLeftRadius: SPEAKING_CORNER,
    borderColor: obColors.line,
    borderWidth: borderWidth.thin,
  },
  words: { ...obType.body, color: obColors.ink },
  time: { ...obType.small, color: obColors.inkMuted },
});
