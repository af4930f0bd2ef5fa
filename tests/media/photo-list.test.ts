import { act, renderHook } from '@testing-library/react-native';

import { useImagePicker } from '@/areas/media/useImagePicker';
import { forgetPickedFiles, uploadTimeMs } from '@/services/media/picked-image';
import { pickPhoto, shrinkPhoto } from '@/services/media/single-photo';
import { uploadPortfolioVideo } from '@/services/media/uploads.service';
import { pressAlertButton, shownAlerts } from '@/tests/fakes/alerts';
import { phoneFiles } from '@/tests/fakes/files';
import { openedPickers, phonePicker } from '@/tests/fakes/photo-picker';
import { decodablePhotos, slowPhone } from '@/tests/fakes/resize-photo';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();

const photos = (...names: string[]) =>
  names.map((name) => ({ uri: `file:///${name}.jpg`, width: 100, height: 100 }));

const revision = { current: 0 };
const render = (maxImages = 5) =>
  renderHook(() => useImagePicker({ maxImages, context: 'review', selectionRevision: revision }))
    .result;
type Rendered = ReturnType<typeof render>;

async function pick(list: Rendered, ...names: string[]) {
  phonePicker.choice = photos(...names);
  await act(() => list.current.pickFromGallery());
}

beforeEach(() => {
  service.on('POST', '/api/v1/uploads', ({ body }) => {
    const { files } = body as { files: { uri: string } | { uri: string }[] };
    return { data: [files].flat().map(({ uri }) => ({ url: uri.replace('file:///', '/') })) };
  });
});

it('takes as many photos as fit and then says that the list is full', async () => {
  const list = render();
  await pick(list, 'a', 'b', 'c', 'd');
  await pick(list, 'e', 'f', 'g');
  expect(list.current.localUris).toHaveLength(5);
  expect(openedPickers[1]).toMatchObject({ selectionLimit: 1 });
  expect(shownAlerts).toEqual([]);

  act(() => list.current.showPickerOptions());
  expect(shownAlerts).toMatchObject([
    { title: 'Limit Reached', message: 'Maximum 5 photos allowed.' },
  ]);
});

it.each([
  [4000, 3000, 1920, 1440],
  [3000, 4000, 1440, 1920],
  [1200, 900, 1200, 900],
])('keeps a photo of %s by %s as a JPEG of %s by %s', async (width, height, toWidth, toHeight) => {
  const uri = 'file:///photo.png';
  decodablePhotos.set(uri, { width, height });
  phonePicker.choice = [{ uri, width, height }];
  const list = render();
  await act(() => list.current.pickFromGallery());
  const [kept = ''] = list.current.localUris;
  expect(kept).toContain('ImageManipulator');
  expect(phoneFiles.get(kept)).toHaveLength((toWidth * toHeight) / 10);
});

it('uploads only what is missing, and keeps photos and links together', async () => {
  const list = render();
  await pick(list, 'a', 'b');
  service.on('POST', '/api/v1/uploads', { status: 500, error: { message: 'Busy' } });
  await act(() => expect(list.current.uploadAll()).rejects.toThrow('Busy'));
  expect(shownAlerts).toMatchObject([{ title: 'Upload Error', message: 'Busy' }]);
  service.on('POST', '/api/v1/uploads', 'no-connection');
  await act(() => expect(list.current.uploadAll()).rejects.toThrow());
  expect(shownAlerts[1]).toMatchObject({ message: 'No connection. Try again.' });

  // One after another: the first is kept although the second doesn't arrive.
  const sent = jest.fn();
  service.on('POST', '/api/v1/uploads', ({ body }) => {
    const { uri } = (body as { files: { uri: string } }).files;
    sent(uri);
    return sent.mock.calls.length === 2 ? { data: [] } : { data: [{ url: uri.slice(7, 9) }] };
  });
  await act(() => expect(list.current.uploadAll()).rejects.toThrow('Not all photos arrived'));
  expect(list.current.uploadedFiles).toEqual([{ url: '/a' }]);
  await act(() => expect(list.current.uploadAll()).resolves.toEqual(['/a', '/b']));
  expect(sent.mock.calls.flat()).toEqual(['file:///a.jpg', 'file:///b.jpg', 'file:///b.jpg']);
  await pick(list, 'c');
  act(() => list.current.removeImage(0));
  service.on('POST', '/api/v1/uploads', { data: [{ url: '/c' }] });
  await act(() => expect(list.current.uploadAll()).resolves.toEqual(['/b', '/c']));
  expect(list.current.uploadedFiles).toEqual([{ url: '/b' }, { url: '/c' }]);

  const calls = service.calls.length;
  await act(() => list.current.uploadAll());
  expect(service.calls).toHaveLength(calls);
});

it('shows photos that are still coming, and sends nothing without them', async () => {
  const list = render();
  phonePicker.choice = photos('a', 'b');
  decodablePhotos.set('file:///a.jpg', { width: 4000, height: 3000 });
  let shrunk = () => {};
  slowPhone.until = new Promise((resolve) => (shrunk = resolve));
  await act(async () => void list.current.pickFromGallery());
  expect(list.current).toMatchObject({ coming: 2, localUris: [] });
  let links: string[] | null = null;
  await act(async () => void list.current.uploadAll().then((all) => (links = all)));
  expect(service.calls).toEqual([]);
  await act(async () => shrunk());
  expect(list.current).toMatchObject({
    coming: 0,
    localUris: [expect.any(String), photos('b')[0]?.uri],
  });
  expect(links).toHaveLength(2);
});

it.each([
  [
    { uri: 'file:///live.heic' },
    'This photo type is not supported. Choose a JPG, PNG or WebP photo.',
  ],
  [{ uri: 'file:///gone.jpg', fileSize: 0 }, 'This photo could not be read. Choose another one.'],
])('refuses %j when it is chosen, and keeps the others', async (unread, message) => {
  const list = render();
  phonePicker.choice = [unread, ...photos('b')];
  await act(() => list.current.pickFromGallery());
  expect(shownAlerts).toMatchObject([{ title: 'Photo not added', message }]);
  expect(list.current.localUris).toEqual(['file:///b.jpg']);
});

it('tells each reason once', async () => {
  const list = render();
  const gone = { uri: 'file:///gone.jpg', fileSize: 0 };
  phonePicker.choice = [gone, { uri: 'file:///live.heic' }, { ...gone }];
  await act(() => list.current.pickFromGallery());
  expect(shownAlerts.map(({ message }) => message)).toEqual([
    'This photo could not be read. Choose another one. This photo type is not supported. Choose a JPG, PNG or WebP photo.',
  ]);
});

it('refuses a photo that arrived empty on the phone, whatever size it has where it came from', async () => {
  phoneFiles.set('file:///cloud.jpg', new Uint8Array());
  const list = render();
  phonePicker.choice = [{ uri: 'file:///cloud.jpg', fileSize: 3_000_000 }];
  await act(() => list.current.pickFromGallery());
  expect(list.current.localUris).toEqual([]);
  await expect(shrinkPhoto({ uri: 'file:///cloud.jpg', fileSize: 3_000_000 })).rejects.toThrow(
    'This photo could not be read.',
  );
});

it('gives a large photo the time that it needs', () => {
  phoneFiles.set('file:///large.png', new Uint8Array(1_000_000));
  expect(uploadTimeMs('file:///large.png')).toBe(100_000);
  expect(uploadTimeMs('file:///unknown.jpg')).toBe(45_000);
});

it('gives a work video a second for each 20 kB, and never under five minutes', async () => {
  jest.useFakeTimers();
  service.on('POST', '/api/v1/uploads/portfolio-video', 'no-answer');
  phoneFiles.set('file:///short.mp4', new Uint8Array(1_000_000));
  phoneFiles.set('file:///long.mp4', new Uint8Array(30_000_000));
  const givenUp: string[] = [];
  for (const name of ['short', 'long'])
    uploadPortfolioVideo(`file:///${name}.mp4`).catch(() => givenUp.push(name));
  const wait = (minutes: number) => jest.advanceTimersByTimeAsync(minutes * 60_000);
  await wait(4.9);
  expect(givenUp).toEqual([]);
  await wait(0.2);
  expect(givenUp).toEqual(['short']);
  await wait(19.8);
  expect(givenUp).toEqual(['short']);
  await wait(0.2);
  expect(givenUp).toEqual(['short', 'long']);
});

it('drops a pick when the screen has moved on meanwhile', async () => {
  const list = render();
  let allow = (_allowed: boolean) => {};
  phonePicker.libraryAllowed = new Promise((resolve) => (allow = resolve));
  phonePicker.choice = photos('late');
  act(() => list.current.showPickerOptions());
  act(() => pressAlertButton('Photo Library'));
  revision.current += 1;
  await act(async () => allow(true));
  expect(openedPickers).toEqual([]);
  expect(list.current.localUris).toEqual([]);
});

it('says which access is missing', async () => {
  phonePicker.cameraAllowed = false;
  const list = render();
  await act(() => list.current.pickFromCamera());
  expect(shownAlerts).toMatchObject([
    { title: 'Permission Required', message: 'Camera access is needed to take photos.' },
  ]);
});

it('gets the photos back that it held, and the one that was taken, when Android ended the app', async () => {
  const open = (bookingId: string) =>
    renderHook(() => useImagePicker({ context: 'dispute', bookingId }));
  const { result, unmount } = open('b1');
  decodablePhotos.set('file:///wall.jpg', { width: 100, height: 100 });
  phonePicker.choice = photos('wall');
  await act(() => result.current.pickFromCamera());
  // Still being shrunk when the next camera opens.
  decodablePhotos.set('file:///floor.jpg', { width: 100, height: 100 });
  phoneFiles.set('file:///floor.jpg', new Uint8Array(9));
  slowPhone.until = new Promise(() => {});
  phonePicker.choice = photos('floor');
  await act(async () => void result.current.pickFromCamera());
  phonePicker.choice = new Promise(() => {});
  await act(async () => void result.current.pickFromCamera());
  unmount();
  phonePicker.interrupted = photos('leak');

  const other = open('b2');
  await act(async () => {});
  expect(other.result.current.localUris).toEqual([]);
  const again = open('b1');
  await act(async () => {});
  expect(again.result.current.localUris).toEqual([
    expect.stringContaining('ImageManipulator'),
    'file:///floor.jpg',
    'file:///leak.jpg',
  ]);
});

describe('when Android has ended the app behind the camera', () => {
  const open = (bookingId: string) =>
    renderHook(() => useImagePicker({ context: 'dispute', bookingId })).result;
  const listed = (...lists: ReturnType<typeof open>[]) =>
    lists.flatMap(({ current }) => current.localUris);

  async function endAppBehindCamera(bookingId: string, taken: string) {
    const list = open(bookingId);
    phonePicker.choice = new Promise(() => {});
    await act(async () => void list.current.pickFromCamera());
    // The phone keeps only what was taken last.
    phonePicker.interrupted = photos(taken);
  }

  it('gives the photo to one of the screens that wait for it', async () => {
    await endAppBehindCamera('b1', 'leak');
    const [other, first, second] = [open('b2'), open('b1'), open('b1')];
    await act(async () => {});
    expect(listed(other)).toEqual([]);
    expect(listed(first, second)).toEqual(['file:///leak.jpg']);
  });

  it('gives each form its own photo, though another picker was opened first', async () => {
    await endAppBehindCamera('b1', 'leak');
    await endAppBehindCamera('b2', 'wall');
    phonePicker.choice = photos('chat');
    await pickPhoto('library', {});
    const lists = [open('b1'), open('b2')];
    await act(async () => {});
    expect(lists.map((list) => listed(list))).toEqual([['file:///leak.jpg'], ['file:///wall.jpg']]);
  });

  it('gives it to nobody who signs in later', async () => {
    await endAppBehindCamera('b1', 'leak');
    forgetPickedFiles();
    const next = open('b1');
    await act(async () => {});
    expect(listed(next)).toEqual([]);
  });
});
