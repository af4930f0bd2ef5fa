import { z } from 'zod';

import { ACCEPTED_MIME, type MediaKind, type PickedMedia } from '@/services/media/media-types';
import { discardPickedCopy } from '@/services/media/picked-media';
import { lazy, type RecordOf } from '@/utils/record-fields';

const KINDS = Object.keys(ACCEPTED_MIME) as MediaKind[];

/** What the phone keeps of a form's photos, videos and voice notes while Android may end the app behind a picker. */
export const heldItems = lazy(() =>
  z.array(
    z.object({
      localId: z.string(),
      clientUploadId: z.string(),
      mediaId: z.string().nullable(),
      status: z.string(),
      kind: z.enum(KINDS),
      mime: z.string(),
      size: z.number(),
      durationMs: z.number().optional(),
      width: z.number().optional(),
      height: z.number().optional(),
      previewUri: z.string(),
      name: z.string().optional(),
    }),
  ),
);
export type HeldItem = RecordOf<typeof heldItems>[number];

export function pickedFromHeld(item: HeldItem): PickedMedia {
  const { kind, mime, size, durationMs, width, height, previewUri, name } = item;
  return {
    ...{ kind, mime, size, durationMs, width, height, previewUri, name },
    source: { platform: 'native', uri: previewUri },
    // A photo's file goes on being shown in place of the service's copy.
    ...(kind !== 'photo' && { releaseSource: () => discardPickedCopy(previewUri) }),
  };
}
