import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

import { showPageTitle } from '@/platform/page-title';

const pageTitle = (label: string): string => `${label} | Dalvenora PH`;

/** Names the page in a browser while its screen is in front. */
export function usePageTitle(label: string): void {
  useFocusEffect(useCallback(() => showPageTitle(pageTitle(label)), [label]));
}
