import type { RecordedVoiceNote } from '@/areas/media/voice-note/useVoiceNoteRecorder';
import { deleteFile } from '@/platform/files';
import type { PickedMedia } from '@/services/media/media-types';

/** A recording as an upload takes it. Its file is the app's own, and goes when nobody needs it any more. */
export const pickedVoiceNote = ({ uri, ...note }: RecordedVoiceNote) =>
  ({
    ...note,
    kind: 'voice',
    previewUri: uri,
    releaseSource: () => void deleteFile(uri).catch(() => {}),
  }) satisfies PickedMedia;
