/** The shared components under one roof. Those that few screens use are imported from their own modules. */
export { Avatar } from './Avatar';
export { Badge } from './Badge';
export { BottomActionBar } from './BottomActionBar';
export { Button } from './Button';
export { Card } from './Card';
export { ConfirmModal } from './ConfirmModal';
export { FilterModal } from './FilterModal';
export { Input } from './Input';
export { ListRow } from './ListRow';
export { OTPInput } from './OTPInput';
export { normalizePhilippineMobile, PH_MOBILE_REGEX, PhoneInput } from './PhoneInput';
export { ScreenHeader } from './ScreenHeader';
export { SectionHeader } from './SectionHeader';
export { StatusBadge } from './StatusBadge';
export { StatusPill } from './StatusPill';
export { ToastProvider } from './ToastProvider';
export { useToastStore } from '@/stores/toast.store';
