import { Briefcase, House, type IconComponent, MapPin } from '@/components/icons';

export const ADDRESS_LABELS: readonly { label: string; icon: IconComponent }[] = [
  { label: 'Home', icon: House },
  { label: 'Work', icon: Briefcase },
  { label: 'Other', icon: MapPin },
];

export const addressIcon = (saved: string): IconComponent =>
  ADDRESS_LABELS.find(({ label }) => label === saved)?.icon ?? MapPin;
