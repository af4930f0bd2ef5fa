import type { WorkArea } from '@/areas/onboarding/area/useWorkArea';
import { useOpenWaitingList } from '@/areas/places/useOpenWaitingList';
import { placeOfAddress, placeOfTown } from '@/services/places/waitlist-place';

/**
 * For those whose place is no market yet. Where there are markets, the application holds one of them: that is not the
 * place which somebody misses.
 */
export function useJoinWaitingList({ strangeTown, markets, fields }: WorkArea): () => void {
  const openWaitingList = useOpenWaitingList('provider');
  return () => {
    const { categoryIds } = fields;
    openWaitingList({
      ...(strangeTown
        ? placeOfTown(strangeTown)
        : placeOfAddress(markets.data?.length ? {} : fields)),
      ...(categoryIds.length > 0 ? { serviceCategoryIds: categoryIds } : {}),
      reason: 'outside_coverage',
    });
  };
}
