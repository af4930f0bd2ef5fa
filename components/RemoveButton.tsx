import { IconButton } from '@/components/IconButton';
import { X } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type RemoveButtonProps = { label: string; onPress: () => void; disabled?: boolean };

/** Its target reaches into the padding around it, so that it makes no row higher. */
const IN_CORNER = {
  marginBottom: -spacing.md,
  marginRight: -spacing.md,
  marginTop: -spacing.md,
} as const;

/** The "×" in the corner of something that can be taken away. */
export const RemoveButton = (props: RemoveButtonProps) => (
  <IconButton color={obColors.inkBody} icon={X} size={20} style={IN_CORNER} {...props} />
);
