import {
  type Evidence,
  PHOTO_GROUPS,
  type PhotoGroup,
  photosWord,
} from '@/areas/bookings/photos/photo-groups';
import { ViewTabs } from '@/components/ViewTabs';

type PhotoTabsProps = {
  group: PhotoGroup;
  groups: Record<PhotoGroup, Evidence[]>;
  onGroup: (group: PhotoGroup) => void;
};

export const PhotoTabs = ({ group, groups, onGroup }: PhotoTabsProps) => (
  <ViewTabs
    accessibilityLabel="Photo groups"
    appearance="original-blue"
    onSelect={onGroup}
    options={PHOTO_GROUPS.map(({ value, label }) => {
      const count = groups[value].length;
      return {
        value,
        label: `${label} (${count})`,
        spoken: `${label}, ${count} ${photosWord(count)}`,
      };
    })}
    selected={group}
    wrapLabels
  />
);
