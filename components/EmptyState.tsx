import type { ReactNode } from 'react';

import { Inbox } from '@/components/icons';
import { StateBlock } from '@/components/StateBlock';
import type { Appearance } from '@/components/theme/original-blue';
import { colors, typography } from '@/components/theme/tokens';

type EmptyStateProps = {
  icon?: ReactNode;
  title: string;
  description?: string;
  actionLabel?: string;
  onAction?: () => void;
  appearance?: Appearance;
};

const DESCRIPTION = { ...typography.subhead, maxWidth: 320 } as const;

/** Says that a list has nothing yet, and may offer the next step. */
export function EmptyState({
  icon,
  title,
  description,
  actionLabel,
  onAction,
  appearance,
}: EmptyStateProps) {
  return (
    <StateBlock
      action={
        actionLabel && onAction
          ? {
              label: actionLabel,
              accessibilityLabel: actionLabel,
              onPress: onAction,
            }
          : undefined
      }
      appearance={appearance}
      icon={icon ?? <Inbox color={colors.textTertiary} size={40} />}
      message={description ?? ''}
      messageStyle={DESCRIPTION}
      role="text"
      title={title}
      titleStyle={typography.headline}
    />
  );
}
