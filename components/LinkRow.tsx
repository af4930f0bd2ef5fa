import { type Href, useRouter } from 'expo-router';
import type { ComponentProps } from 'react';

import { ListRow } from '@/components/ListRow';

type LinkRowProps = Omit<ComponentProps<typeof ListRow>, 'appearance' | 'onPress'> & { to: Href };

/** A row that leads to another screen. */
export function LinkRow({ to, ...row }: LinkRowProps) {
  const router = useRouter();
  return <ListRow {...row} appearance="original-blue" onPress={() => router.push(to)} />;
}
