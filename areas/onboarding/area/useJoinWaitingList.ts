import type { WorkArea } from '@/areas/onboarding/area/useWorkArea';
import { useOpenWaitingList } from '@/areas/places/useOpenWaitingList';
import { placeOfAddress, placeOfTown } from '@/services/places/waitlist-place';

/** For those whose place is no market yet. What the application holds by now goes along. */
export function useJoinWaitingList({ strangeTown, fields }: WorkArea): () => void {
  const openWaitingList = useOpenWaitingList('provider');
  return () => {
    const { categoryIds } = fields;
    openWaitingList({
      ...placeOfAddress(fields),
      ...(strangeTown ? placeOfTown(strangeTown) : {}),
      ...(categoryIds.length > 0 ? { serviceCategoryIds: categoryIds } : {}),
      reason: 'outside_coverage',
    });
  };
}
