import { View } from 'react-native';

import type { IconComponent } from '@/components/icons';
import { ListRow } from '@/components/ListRow';

type IconListProps = {
  label: string;
  rows: readonly { title: string; subtitle?: string; icon: IconComponent }[];
};

/** Short points to read, each with its picture. */
export const IconList = ({ label, rows }: IconListProps) => (
  <View accessibilityLabel={label} accessibilityRole="list">
    {rows.map((row, index) => (
      <View key={row.title} role="listitem">
        <ListRow {...row} appearance="original-blue" separator={index < rows.length - 1} />
      </View>
    ))}
  </View>
);
