import { StatusPill } from '@/components/StatusPill';
import { badgeConfig } from '@/constants/booking-status-labels';

export { statusBadgeLabel } from '@/constants/booking-status-labels';

type StatusBadgeProps = { status: string; size?: 'sm' | 'md'; audience?: string };

export function StatusBadge({ status, size = 'md', audience = 'customer' }: StatusBadgeProps) {
  const { label, tone } = badgeConfig(status, audience);
  return (
    <StatusPill label={label} tone={tone} size={size} accessibilityLabel={`Status: ${label}`} />
  );
}
