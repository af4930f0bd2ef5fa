import { useRef } from 'react';

/** For a form that may be sent again: each file goes up once, and keeps the link by which the service knows it. */
export function useUploadOnce() {
  const links = useRef(new Map<string, string>());

  return async (uri: string, upload: () => Promise<string>): Promise<string> => {
    const link = links.current.get(uri) ?? (await upload());
    links.current.set(uri, link);
    return link;
  };
}
