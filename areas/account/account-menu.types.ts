import type { IconComponent } from '@/components/icons';

export type AccountMenuItem = {
  /** No two items of a group have the same one. */
  label: string;
  icon: IconComponent;
  /** A short count or state, at the end of the row. */
  value?: string;
  onPress: () => void;
  testID?: string;
};

export type AccountMenuGroup = { title: string; items: AccountMenuItem[] };
