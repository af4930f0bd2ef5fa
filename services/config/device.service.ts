import { nativeVersionText } from '@/platform/app-info';
import { getPublicItem, setPublicItem } from '@/services/storage/public-storage.service';
import { uuidV4 } from '@/utils/uuid-v4';

const INSTALL_ID_KEY = 'installId';

/** Stands for a version that the platform cannot tell. */
export const UNKNOWN_APP_VERSION = 'unknown';

/** A text that tells this install apart from others: made once, and kept until the app is removed. */
export async function getDeviceFingerprint(): Promise<string> {
  const known = getPublicItem(INSTALL_ID_KEY);
  if (known) return known;
  const made = uuidV4();
  setPublicItem(INSTALL_ID_KEY, made);
  return made;
}

/** The installed app's version, or null when the platform cannot tell it. */
export function resolveAppVersion(): string | null {
  return nativeVersionText() || null;
}
