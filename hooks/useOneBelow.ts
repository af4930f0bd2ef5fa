import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback } from 'react';

import { fieldsOf } from '@/utils/records';

/** Whoever opens a screen a second time goes back down to it, where it lies below: with the same `param`, if one is named. */
export function useOneBelow(routeName: string, param = ''): void {
  const navigation = useNavigation();
  useFocusEffect(
    useCallback(() => {
      const { routes = [], index = 0 } = navigation.getState() ?? {};
      const valueOf = (at: number) => fieldsOf(routes[at]?.params)[param];
      const below = routes.findIndex(
        ({ name }, at) => name === routeName && valueOf(at) === valueOf(index),
      );
      if (below >= 0 && below < index)
        navigation.dispatch({ type: 'POP', payload: { count: index - below } });
    }, [navigation, routeName, param]),
  );
}
