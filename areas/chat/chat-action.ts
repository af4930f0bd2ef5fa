import type { IconComponent } from '@/components/icons';

/** Something that a screen offers from its conversation: a row of the options menu, or a quick action of the composer. */
export type ChatAction = {
  /** Unique in its list. */
  key: string;
  label: string;
  icon: IconComponent;
  onPress: () => void;
};
