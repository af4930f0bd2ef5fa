import { useEffect, useState } from 'react';

import { CATALOG_SEARCH_MAX_LENGTH, queryOf } from '@/services/catalogue/catalog-search.service';
import { firstRouteValue } from '@/utils/route-params';

const PAUSE_MS = 300;

/** What stands in the search box, and what is searched for: the same after a pause in typing, or at once on demand. */
export function useSearchText(routeText: unknown) {
  const start = firstRouteValue(routeText).slice(0, CATALOG_SEARCH_MAX_LENGTH);
  const [text, setText] = useState(start);
  const [query, setQuery] = useState(queryOf(start));
  const [startedFrom, setStartedFrom] = useState(start);

  const restart = (from: string) => {
    setText(from);
    setQuery(queryOf(from));
  };
  if (start !== startedFrom) {
    setStartedFrom(start);
    restart(start);
  }
  useEffect(() => {
    const timer = setTimeout(() => setQuery(queryOf(text)), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [text]);

  const isTyped = queryOf(text) !== '';
  return {
    text,
    setText,
    /** Empty, or long enough to be searched for. */
    query,
    isTyped,
    isCaughtUp: isTyped && query === queryOf(text),
    submit: () => {
      if (isTyped) setQuery(queryOf(text));
    },
    clear: () => restart(''),
  };
}
