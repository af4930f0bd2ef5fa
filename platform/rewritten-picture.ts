import { moveAsync } from 'expo-file-system/legacy';
import type { ImagePickerAsset } from 'expo-image-picker';

/**
 * With a quality below 1 the picker writes a picture anew, as a PNG where it was one and else as a JPEG, but still calls
 * it the WebP, HEIC or GIF that it was. The service would take it for a damaged one.
 */
export async function nameByContent(asset: ImagePickerAsset): Promise<ImagePickerAsset> {
  if (asset.type !== 'image') return asset;
  if (asset.uri.endsWith('.png')) return { ...asset, mimeType: 'image/png' };
  const uri = asset.uri.replace(/\.(webp|gif|bmp)$/, '.jpeg');
  if (uri !== asset.uri) await moveAsync({ from: asset.uri, to: uri });
  return { ...asset, uri, mimeType: 'image/jpeg' };
}
