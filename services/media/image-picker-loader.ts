import { z } from 'zod';

import { fileSize } from '@/platform/files';
import {
  loadImagePicker as loadPicker,
  type ImagePicker,
  type PickerAsset,
  type PickerResult,
} from '@/platform/photo-picker';
import {
  getPublicItem,
  removePublicItem,
  setPublicItem,
} from '@/services/storage/public-storage.service';

/** Android may end the app while a picker is in front. This tells afterwards which form was waiting for what. */
const OPEN_PICK = 'open-pick';

const openPickSchema = z.object({
  formId: z.string(),
  kind: z.enum(['photo', 'video']),
  cameraOpenedAt: z.number().nullable(),
  earlier: z.array(z.string()).default([]),
});
type OpenPick = z.infer<typeof openPickSchema>;

/**
 * With a `formId`, the form can have what was picked also when the app was ended meanwhile: see `interruptedPick`.
 * `earlier`: links to the photos that it holds already, which come back with it.
 */
export async function loadImagePicker(
  formId?: string,
  earlier: readonly string[] = [],
): Promise<ImagePicker> {
  const picker = await loadPicker();

  async function noted(
    pick: Omit<OpenPick, 'formId' | 'earlier'>,
    launch: () => Promise<PickerResult>,
  ) {
    if (formId) setPublicItem(OPEN_PICK, JSON.stringify({ ...pick, formId, earlier }));
    else removePublicItem(OPEN_PICK);
    try {
      return await launch();
    } finally {
      removePublicItem(OPEN_PICK);
    }
  }

  return {
    ...picker,
    launchLibrary: (options) => {
      const kind = options.mediaType === 'videos' ? 'video' : 'photo';
      return noted({ kind, cameraOpenedAt: null }, () => picker.launchLibrary(options));
    },
    launchCamera: (options) =>
      noted({ kind: 'photo', cameraOpenedAt: Date.now() }, () => picker.launchCamera(options)),
  };
}

/** What the form was waiting for when the app was ended. It can be taken once. */
export function interruptedPick(formId: string) {
  const pick = readOpenPick();
  if (pick?.formId !== formId) return null;
  return {
    kind: pick.kind,
    /** Photos that the form held then. The phone may have deleted some to make room. */
    earlier: pick.earlier.filter((uri) => fileSize(uri) !== null),
    take: async (): Promise<PickerAsset[] | null> => {
      removePublicItem(OPEN_PICK);
      const picker = await loadPicker();
      return (await picker.takeInterrupted(pick.cameraOpenedAt)).assets;
    },
  };
}

function readOpenPick(): OpenPick | null {
  try {
    return openPickSchema.parse(JSON.parse(getPublicItem(OPEN_PICK) ?? 'null'));
  } catch {
    return null;
  }
}

/** A picked video's length in whole milliseconds, or null when there is none. Browsers count in seconds. */
export function normaliseVideoDurationMs(
  value: unknown,
  platform: 'android' | 'web',
): number | null {
  if (typeof value !== 'number' || !Number.isFinite(value) || value <= 0) return null;
  return Math.round(platform === 'web' ? value * 1000 : value);
}
