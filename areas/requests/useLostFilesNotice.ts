import { useEffect } from 'react';

import { REQUEST_FILES_MISSING } from '@/areas/requests/request-copy';
import { storage } from '@/services/http/api-client.service';
import { useAuthStore } from '@/services/session/auth.store';
import { showToast } from '@/services/toast.service';
import { useToastStore } from '@/stores/toast.store';

/** The request that went out without the files that were picked, until its customer has read so. */
const KEY = 'dalvenora.request-without-files.v1';

const noteOf = (ownerId: string, bookingId: string) => `${ownerId} ${bookingId}`;

export function noteLostFiles(ownerId: string, bookingId: string): void {
  try {
    storage.set(KEY, noteOf(ownerId, bookingId));
  } catch {
    // Then it is told once, when the request is in.
  }
}

function isUntold(ownerId: string, bookingId: string): boolean {
  try {
    return storage.getString(KEY)?.startsWith(noteOf(ownerId, bookingId)) === true;
  } catch {
    return false;
  }
}

/**
 * For whoever closed the app, or read something else, while the notice stood there. Without a booking it tells of any
 * request of theirs.
 */
export function useLostFilesNotice(bookingId = ''): void {
  const ownerId = useAuthStore((state) => state.user?.id);
  const isToastShown = useToastStore((state) => state.visible);
  useEffect(() => {
    // Another screen below may have shown it just now.
    const { visible, message } = useToastStore.getState();
    if (visible || !ownerId || !isUntold(ownerId, bookingId)) return;
    if (message === REQUEST_FILES_MISSING) storage.delete(KEY);
    else showToast(REQUEST_FILES_MISSING, 'warning');
  }, [isToastShown, ownerId, bookingId]);
}
