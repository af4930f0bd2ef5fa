import { moveAsync } from 'expo-file-system/legacy';
import type { ImagePickerAsset, ImagePickerOptions, ImagePickerResult } from 'expo-image-picker';
import type { ImagePicker, LibraryOptions, PickerResult } from './photo-picker.types';

export type {
  CameraOptions,
  ImagePicker,
  LibraryOptions,
  PickerAsset,
  PickerResult,
} from './photo-picker.types';

/** Whether a photo can be taken on the spot. */
export const offersCamera: boolean = true;

/** The picker's library is loaded by the first pick, not with the app. */
export async function loadImagePicker(): Promise<ImagePicker> {
  const picker = await import('expo-image-picker');
  return {
    requestLibraryPermission: async () =>
      (await picker.requestMediaLibraryPermissionsAsync()).granted,
    requestCameraPermission: async () => (await picker.requestCameraPermissionsAsync()).granted,
    launchLibrary: async (options) =>
      readResult(await picker.launchImageLibraryAsync(libraryOptions(options)), options.quality),
    launchCamera: async ({ cameraType, ...options } = {}) =>
      readResult(
        await picker.launchCameraAsync({
          ...options,
          mediaTypes: 'images',
          ...(cameraType ? { cameraType: picker.CameraType[cameraType] } : {}),
        }),
        options.quality,
      ),
  };
}

function libraryOptions(options: LibraryOptions): ImagePickerOptions {
  const { mediaType, selectionLimit = 1, videoMaxSeconds, ...picture } = options;
  return {
    ...picture,
    mediaTypes: mediaType,
    ...(selectionLimit > 1
      ? { allowsMultipleSelection: true, selectionLimit, orderedSelection: true }
      : {}),
    ...(videoMaxSeconds ? { videoMaxDuration: videoMaxSeconds } : {}),
  };
}

async function readResult(result: ImagePickerResult, quality = 1): Promise<PickerResult> {
  if (result.canceled) return { canceled: true, assets: null };
  const { assets } = result;
  return {
    canceled: false,
    assets: quality < 1 ? await Promise.all(assets.map(nameByContent)) : assets,
  };
}

/**
 * With a quality below 1 the picker writes a picture anew, as a PNG where it was one and else as a JPEG, but still calls
 * it the WebP, HEIC or GIF that it was. The service would take it for a damaged one.
 */
async function nameByContent(asset: ImagePickerAsset): Promise<ImagePickerAsset> {
  if (asset.type !== 'image') return asset;
  if (asset.uri.endsWith('.png')) return { ...asset, mimeType: 'image/png' };
  const uri = asset.uri.replace(/\.(webp|gif|bmp)$/, '.jpeg');
  if (uri !== asset.uri) await moveAsync({ from: asset.uri, to: uri });
  return { ...asset, uri, mimeType: 'image/jpeg' };
}
