import { useEffect, useEffectEvent, useRef, useState } from 'react';

import type { ChatMedia } from '@/services/chat/chat.types';
import { getMediaUrl, mediaUrl } from '@/services/media/job-media.service';

const linkOf = (url: string | null | undefined) => (url ? mediaUrl(url) : null);

async function freshLinkTo(mediaId: string | null | undefined): Promise<string | null> {
  if (!mediaId) return null;
  const answer = await getMediaUrl(mediaId).catch(() => null);
  return linkOf(answer?.url);
}

/** The link to a stored photo. One that has run out is renewed once without the person doing anything. */
export function usePhotoLink({ id, url }: ChatMedia) {
  const [link, setLink] = useState(() => linkOf(url));
  const [state, setState] = useState<'loading' | 'ready' | 'failed'>(link ? 'ready' : 'loading');
  const hasFailedBefore = useRef(false);
  const isRenewing = useRef(false);

  function askForLink(): void {
    isRenewing.current = true;
    void freshLinkTo(id).then((fresh) => {
      isRenewing.current = false;
      if (fresh) setLink(fresh);
      setState(fresh ? 'ready' : 'failed');
    });
  }

  function renew(): void {
    if (isRenewing.current) return;
    setState('loading');
    askForLink();
  }

  const askIfMissing = useEffectEvent(() => {
    if (!link) askForLink();
  });
  useEffect(() => askIfMissing(), []);

  /** The tile and the open viewer may both tell of the same failure: the second is no new one. */
  function imageFailed(): void {
    if (isRenewing.current) return;
    if (hasFailedBefore.current) setState('failed');
    else renew();
    hasFailedBefore.current = true;
  }

  return { link, state, renew, imageFailed };
}
