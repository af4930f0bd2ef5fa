import { AlertTriangle, CheckCircle2, Clock, Info } from '@/components/icons';
import { StateBlock } from '@/components/StateBlock';
import { type Appearance, obColors } from '@/components/theme/original-blue';
import { colors, spacing, typography } from '@/components/theme/tokens';

type StateNotice = 'notYet' | 'closed' | 'done';

type ErrorStateProps = {
  title?: string;
  message?: string;
  onRetry?: () => void;
  actionLabel?: string;
  actionAccessibilityLabel?: string;
  compact?: boolean;
  appearance?: Appearance;
  /** A plain notice in place of a failure. */
  notice?: StateNotice;
};

const MESSAGE = { ...typography.bodySmall, paddingHorizontal: spacing.base } as const;
const ACTION = { ...typography.body, fontWeight: '600' } as const;

function StateIcon({ notice, appearance }: Pick<ErrorStateProps, 'notice' | 'appearance'>) {
  if (notice === 'notYet') return <Clock color={colors.textTertiary} size={40} />;
  if (notice === 'closed') return <Info color={colors.textTertiary} size={40} />;
  if (notice === 'done') return <CheckCircle2 color={colors.success} size={40} />;
  return (
    <AlertTriangle
      color={appearance === 'original-blue' ? obColors.danger : colors.error}
      size={48}
    />
  );
}

/** Says that something failed to load, or gives a plain notice, and offers a way on. */
export function ErrorState({
  title = 'Couldn’t load',
  message = '',
  onRetry,
  actionLabel = 'Try again',
  actionAccessibilityLabel = 'Retry loading',
  compact,
  appearance,
  notice,
}: ErrorStateProps) {
  return (
    <StateBlock
      action={
        onRetry && {
          label: actionLabel,
          accessibilityLabel: actionAccessibilityLabel,
          textStyle: ACTION,
          onPress: onRetry,
        }
      }
      appearance={appearance}
      compact={compact}
      icon={<StateIcon appearance={appearance} notice={notice} />}
      message={message.trim() ? message : ''}
      messageStyle={MESSAGE}
      role={notice ? 'text' : 'alert'}
      title={title}
      titleStyle={typography.h3}
    />
  );
}
