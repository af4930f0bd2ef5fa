import { useQuery } from '@tanstack/react-query';

import { FORM_CHECK_OPTIONS } from '@/services/config/query-defaults';
import { previewCoverage } from '@/services/places/waitlist.service';
import { selectAreaContinuation, type WebsiteSelection } from '@/utils/public-slug-rules';

/** What the service says to the choice made on the website. Without a locality nothing is asked. */
export function useWebsitePreview(selection: WebsiteSelection, localityId: string | null) {
  const { role, serviceSlug } = selection;
  const query = useQuery({
    queryKey: ['website-area-entry', role, localityId, serviceSlug],
    queryFn: () => previewCoverage({ role, localityId, serviceSlug }),
    enabled: localityId !== null,
    ...FORM_CHECK_OPTIONS,
    retry: false,
  });
  const answer = localityId === null ? undefined : query.data;
  return {
    answer,
    next: answer && selectAreaContinuation(selection, answer),
    isFetching: query.isFetching,
    failed: localityId !== null && query.isError && !query.isFetching,
    retry: () => void query.refetch(),
  };
}

export type WebsitePreview = ReturnType<typeof useWebsitePreview>;
