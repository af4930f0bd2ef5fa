import { useRef } from 'react';

import { getErrorMessage, isCodeFault } from '@/services/http/error-message';

/** For a form that may be sent again: each file goes up once, and keeps the link by which the service knows it. */
export function useUploadOnce() {
  const links = useRef(new Map<string, string>());

  /** `failed` is said of the upload, where the service gives no reason: the form has other words for itself. */
  return async (uri: string, upload: () => Promise<string>, failed: string): Promise<string> => {
    const known = links.current.get(uri);
    if (known) return known;
    try {
      const link = await upload();
      links.current.set(uri, link);
      return link;
    } catch (error) {
      throw isCodeFault(error) ? error : new Error(getErrorMessage(error, failed));
    }
  };
}
