/** A file that a visitor picked before signing in. */
export type GuestMediaRecord = {
  localMediaId: string;
  draftId: string;
  blob: Blob;
  kind: 'photo' | 'video' | 'voice';
  mime: string;
  durationMs?: number;
  width?: number;
  height?: number;
  name?: string;
  createdAt: number;
};

const records = new Map<string, GuestMediaRecord>();

/** Only for as long as the app runs: picked files stay on the phone by themselves. */
export async function saveGuestMediaBlob(
  record: GuestMediaRecord,
): Promise<{ ok: false; reason: 'unavailable'; persisted: 'memory' }> {
  records.set(record.localMediaId, record);
  return { ok: false, reason: 'unavailable', persisted: 'memory' };
}

/** One draft's files, the oldest first. */
export async function loadGuestMediaBlobs(draftId: string): Promise<GuestMediaRecord[]> {
  return [...records.values()]
    .filter((record) => record.draftId === draftId)
    .sort((a, b) => a.createdAt - b.createdAt);
}

export async function deleteGuestMediaBlob(localMediaId: string): Promise<void> {
  records.delete(localMediaId);
}

export async function clearGuestMediaDraft(draftId: string): Promise<void> {
  for (const { localMediaId, draftId: owner } of [...records.values()])
    if (owner === draftId) records.delete(localMediaId);
}
