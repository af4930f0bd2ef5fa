import { pickedFromAsset } from '@/services/media/picked-media';
import type { PickerAsset } from '@/platform/photo-picker';
import { resizePhotoForUpload } from '@/services/media/resize-photo';
import { pickPhoto } from '@/services/media/single-photo';
import { uploadAvatar, uploadImages, uploadPortfolioVideo } from '@/services/media/uploads.service';
import { phoneFiles } from '@/tests/fakes/files';
import { openedPickers, phonePicker } from '@/tests/fakes/photo-picker';
import { decodablePhotos, photoMemory } from '@/tests/fakes/resize-photo';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();

const limits = { photoMaxBytes: 2 ** 20, videoMaxSeconds: 30, videoMaxBytes: 3 * 2 ** 20 };
const check = (kind: 'photo' | 'video', asset: Partial<PickerAsset>) =>
  pickedFromAsset({ uri: 'content://picker/1', ...asset }, kind, limits);

test('a photo that fits is ready to upload, with the size that its file has', () => {
  phoneFiles.set('file:///a.png', new Uint8Array(2 ** 20));
  const asset = { uri: 'file:///a.png', fileSize: 5, fileName: 'a.png', width: 12.4, height: 0 };
  expect(check('photo', asset)).toEqual({
    ok: true,
    picked: {
      kind: 'photo',
      source: { platform: 'native', uri: 'file:///a.png' },
      mime: 'image/png',
      size: 2 ** 20,
      width: 12,
      previewUri: 'file:///a.png',
      name: 'a.png',
    },
  });
});

const mp4 = { mimeType: 'video/mp4', fileSize: 9 };

test.each<['photo' | 'video', Partial<PickerAsset>, string]>([
  ['photo', { mimeType: 'image/heic', fileSize: 9 }, 'Choose a JPG, PNG or WebP photo.'],
  ['photo', { mimeType: 'image/png' }, 'This photo could not be read.'],
  ['photo', { mimeType: 'image/png', fileSize: 2 ** 20 + 1 }, 'The limit is 1 MB.'],
  ['video', { ...mp4, fileSize: 2 ** 22 }, 'This video is 4 MB. Trim it to 3 MB or less'],
  ['video', mp4, 'We could not read how long this video is.'],
  ['video', { ...mp4, duration: NaN }, 'We could not read how long this video is.'],
  ['video', { ...mp4, duration: 30501 }, 'This video is 31 seconds. Trim it to 30 seconds'],
])('a %s like %j is turned down in one sentence', (kind, asset, sentence) => {
  expect(check(kind, asset)).toEqual({ ok: false, message: expect.stringContaining(sentence) });
});

test('a video may run half a second over', () => {
  expect(check('video', { ...mp4, duration: 30500 })).toMatchObject({
    picked: { durationMs: 30500 },
  });
});

describe('shrinking', () => {
  const photo = (width: number, height: number, reported: Partial<PickerAsset> = {}) => {
    const uri = `file:///photos/${width}x${height}.png`;
    decodablePhotos.set(uri, { width, height });
    return { uri, width, height, fileName: 'My.photo.png', fileSize: 15e6, ...reported };
  };

  test.each([
    [4000, 3000, 1600, 1200],
    [3000, 4000, 1200, 1600],
  ])('%s by %s becomes a JPEG of %s by %s', async (width, height, toWidth, toHeight) => {
    const shrunk = await resizePhotoForUpload(photo(width, height));
    expect(shrunk).toMatchObject({
      width: toWidth,
      height: toHeight,
      mimeType: 'image/jpeg',
      fileName: 'My.photo.jpg',
    });
    // The check that follows must see the new file's size, not the old one's.
    expect(pickedFromAsset(shrunk, 'photo', limits)).toMatchObject({ picked: { size: 192000 } });
    expect(photoMemory.held).toBe(0);
  });

  test('small and unreadable photos stay as they were picked', async () => {
    const small = photo(1600, 900);
    expect(await resizePhotoForUpload(small)).toBe(small);
    expect(photoMemory.decoded).toBe(0);
    const unmeasured = photo(800, 600, { width: 0, height: 0 });
    expect(await resizePhotoForUpload(unmeasured)).toBe(unmeasured);
    expect(photoMemory).toEqual({ held: 0, decoded: 1 });
    const broken = { uri: 'file:///broken.jpg', width: 9000, height: 9000 };
    expect(await resizePhotoForUpload(broken)).toBe(broken);
  });
});

test('the camera opens only with permission, and asks for it every time', async () => {
  phonePicker.cameraAllowed = false;
  expect(await pickPhoto('camera', {})).toBe('no-camera');
  expect(openedPickers).toEqual([]);
  phonePicker.cameraAllowed = true;
  expect(await pickPhoto('camera', { cameraType: 'front', quality: 0.7 })).toBeNull();
  expect(openedPickers).toEqual([{ source: 'camera', cameraType: 'front', quality: 0.7 }]);
});

describe('forms', () => {
  beforeEach(() => {
    service.on('POST', '/api/v1/uploads', { data: [{ url: '/1' }] });
    service.on('POST', '/api/v1/uploads/portfolio-video', { data: { url: '/v' } });
    service.on('POST', '/api/v1/account/avatar', { data: { avatarUrl: '/me' } });
  });

  test('each file goes under the name and type that its link tells', async () => {
    await uploadImages(['file:///a.PNG?x=1', 'file:///b.jpeg'], 'review');
    await uploadAvatar('file:///cropped');
    await uploadPortfolioVideo('file:///c.3gp', 'video/3gpp');

    const [images, avatar, video] = service.calls;
    expect(images?.body).toEqual({
      context: 'review',
      files: [
        expect.objectContaining({ name: 'photo.png', type: 'image/png' }),
        expect.objectContaining({ name: 'photo.jpg', type: 'image/jpeg' }),
      ],
    });
    expect(avatar?.body).toMatchObject({ avatar: { name: 'avatar.jpg', type: 'image/jpeg' } });
    expect(video?.body).toMatchObject({ video: { name: 'work-video.mp4', type: 'video/mp4' } });
    // Only the platform knows the boundary that belongs into it.
    for (const { headers } of service.calls) expect(headers).not.toHaveProperty('content-type');
  });

  test('too many files, a wrong type and a caller that has moved on are refused', async () => {
    const eleven = Array.from({ length: 11 }, (_, index) => `file:///${index}.jpg`);
    await expect(uploadImages(eleven, 'general')).rejects.toThrow('Too many images. Maximum: 10');
    await expect(uploadImages(['content://Picker/1'], 'general')).rejects.toThrow(
      'Unsupported image type ".content://picker/1". Allowed: jpg, jpeg, png, webp.',
    );
    const moved = 'Upload canceled because your application session changed.';
    await expect(uploadImages([], 'onboarding', () => false)).rejects.toThrow(moved);
    expect(service.calls).toEqual([]);

    const isCurrent = () => service.calls.length === 0;
    await expect(uploadImages(['file:///1.jpg'], 'onboarding', isCurrent)).rejects.toThrow(moved);
  });
});
