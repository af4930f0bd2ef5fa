import { deleteFile } from '@/platform/files';
import type { MediaSource, PickedMedia } from '@/services/media/media-types';

export type RecordedVoiceNote = {
  source: MediaSource;
  /** For playing it on this device. */
  uri: string;
  mime: string;
  size: number;
  durationMs: number;
};

/** A recording as an upload takes it. Its file is the app's own, and goes when nobody needs it any more. */
export const pickedVoiceNote = ({ uri, ...note }: RecordedVoiceNote) =>
  ({
    ...note,
    kind: 'voice',
    previewUri: uri,
    releaseSource: () => void deleteFile(uri).catch(() => {}),
  }) satisfies PickedMedia;
