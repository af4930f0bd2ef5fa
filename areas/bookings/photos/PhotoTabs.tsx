import { type Evidence, PHOTO_GROUPS, type PhotoGroup } from '@/areas/bookings/photos/photo-groups';
import { ViewTabs } from '@/components/ViewTabs';
import { counted } from '@/utils/duration-format';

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
        spoken: `${label}, ${counted(count, 'photo')}`,
      };
    })}
    selected={group}
    wrapLabels
  />
);
