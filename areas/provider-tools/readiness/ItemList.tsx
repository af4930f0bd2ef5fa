import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { iconForItem, placeToMend } from '@/areas/provider-tools/readiness/checklist';
import { ListRow } from '@/components/ListRow';
import { ObStatusTag } from '@/components/ObStatusTag';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obType } from '@/components/theme/original-blue';
import type { ReadinessItem } from '@/services/provider/provider-self.types';
import { useAuthStore } from '@/services/session/auth.store';

type ItemListProps = {
  title: string;
  name: 'missing' | 'checking' | 'done';
  items?: readonly ReadinessItem[] | null;
  /** Stands there while the list is empty. */
  none: string;
  /** For items about which there is nothing to do. The others lead to where it is done. */
  tag?: 'Checking' | 'Done';
};

export function ItemList({ title, name, items, none, tag }: ItemListProps) {
  const router = useRouter();
  const role = useAuthStore((state) => state.user?.role);
  return (
    <View testID={`readiness-section-${name}`}>
      <SectionTitle title={title} />
      {items?.length ? (
        <View accessibilityLabel={title} role="list">
          {items.map((item, index) => {
            const { key, detail, actionLabel } = item;
            const place = tag ? null : placeToMend(item, role);
            return (
              <ListRow
                key={key}
                appearance="original-blue"
                icon={iconForItem(item)}
                onPress={place ? () => router.push(place) : undefined}
                right={
                  tag ? (
                    <ObStatusTag label={tag} tone={tag === 'Done' ? 'success' : 'soft'} />
                  ) : undefined
                }
                separator={index < items.length - 1}
                subtitle={detail ?? undefined}
                testID={`readiness-${name}-${key}`}
                title={item.title}
                value={tag ? undefined : (actionLabel ?? undefined)}
                wrapValue
              />
            );
          })}
        </View>
      ) : (
        <Text style={styles.none}>{none}</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ none: { ...obType.meta, color: obColors.inkBody } });
