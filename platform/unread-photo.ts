import { cacheDirectory, getInfoAsync, readDirectoryAsync } from 'expo-file-system/legacy';

import type { PickerAsset } from './photo-picker.types';

/**
 * The camera writes into a file of the picker's, which is deleted as soon as it has been read. It is still there when
 * Android ended the app while the camera was in front, and then the picker often knows nothing of it any more.
 */
export async function findUnreadPhoto(cameraOpenedAt: number): Promise<PickerAsset | null> {
  const folder = `${cacheDirectory}ImagePicker/`;
  const names = await readDirectoryAsync(folder).catch(() => []);
  for (const name of names) {
    const uri = folder + name;
    const file = await getInfoAsync(uri);
    // Without a photo the file is empty.
    if (file.exists && file.size > 0 && file.modificationTime * 1000 >= cameraOpenedAt)
      return { uri, mimeType: 'image/jpeg', fileName: name, fileSize: file.size };
  }
  return null;
}
