import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback } from 'react';

import { useCloseAbove } from '@/hooks/useCloseAbove';
import type { StackNavigation } from '@/utils/close-above';
import { fieldsOf } from '@/utils/records';

/** Whoever opens a screen a second time goes back down to it, where it lies below: with the same `param`, if one is named. */
export function useBackToFirstCopy(routeName: string, param = ''): void {
  const navigation = useNavigation<StackNavigation>();
  const closeAbove = useCloseAbove();
  useFocusEffect(
    useCallback(() => {
      const { routes, index } = navigation.getState();
      const front = routes[index];
      const valueOf = (route?: { params?: object }) => fieldsOf(route?.params)[param];
      const lowest = routes.find(
        (route) => route.name === routeName && valueOf(route) === valueOf(front),
      );
      if (lowest && lowest !== front) closeAbove(lowest.key);
    }, [navigation, closeAbove, routeName, param]),
  );
}
