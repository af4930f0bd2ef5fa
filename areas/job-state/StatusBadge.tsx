import { badgeConfig } from '@/areas/job-state/booking-status-labels';
import { StatusPill } from '@/components/StatusPill';

type StatusBadgeProps = { status: string; size?: 'sm' | 'md'; audience?: string };

export function StatusBadge({ status, size = 'md', audience = 'customer' }: StatusBadgeProps) {
  const { label, tone } = badgeConfig(status, audience);
  return (
    <StatusPill label={label} tone={tone} size={size} accessibilityLabel={`Status: ${label}`} />
  );
}
