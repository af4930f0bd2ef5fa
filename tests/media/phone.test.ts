import { act, renderHook } from '@testing-library/react-native';
import type { ImagePickerAsset } from 'expo-image-picker';

import { openRecorder, setRecordingMode, useSound } from '../../platform/audio';
import { nameByContent } from '../../platform/rewritten-picture';
import { findUnreadPhoto } from '../../platform/unread-photo';

/** The libraries as they behave on a phone, where that isn't what their types say. */
const mockMove = jest.fn();
const mockDelete = jest.fn();
const mockRecorders: { options: object; stop: jest.Mock }[] = [];

type Status = { playing: boolean; isLoaded: boolean; error: string | null };
const mockListeners = new Set<(status: Status) => void>();
const mockPlayer = {
  addListener: (_event: string, listener: (status: Status) => void) => {
    mockListeners.add(listener);
    return { remove: () => void mockListeners.delete(listener) };
  },
  play: jest.fn(),
  replace: jest.fn(),
  remove: jest.fn(),
  release: jest.fn(),
};
/** Whether the phone plays anything while it is set to vibrate. */
let mockPlaysOnVibrate = true;
const mockOpenPlayer = jest.fn((_uri: string) => mockPlayer);
/** What Android's player tells, one thing after another. */
const tellOfSound = (...told: Status[]) =>
  act(() => told.forEach((status) => mockListeners.forEach((listener) => listener(status))));

/** Size and time of change, in seconds, by name. */
const mockPickerFiles: Record<string, [number, number]> = {};

jest.mock('expo-file-system/legacy', () => ({
  cacheDirectory: 'file:///cache/',
  readDirectoryAsync: async () => Object.keys(mockPickerFiles),
  getInfoAsync: async (uri: string) => {
    const [size, modificationTime] = mockPickerFiles[uri.split('/').pop() ?? ''] ?? [];
    return { exists: size !== undefined, size, modificationTime };
  },
  moveAsync: async (files: object) => mockMove(files),
  deleteAsync: async (uri: string) => mockDelete(uri),
}));
jest.mock('expo-file-system', () => ({}));
jest.mock('expo-audio', () => ({
  setAudioModeAsync: async ({ playsInSilentMode = false }) => {
    mockPlaysOnVibrate = playsInSilentMode;
  },
  createAudioPlayer: (uri: string) => mockOpenPlayer(uri),
  RecordingPresets: {
    HIGH_QUALITY: { extension: '.m4a', android: { outputFormat: 'mpeg4', audioEncoder: 'aac' } },
  },
  AudioModule: {
    AudioRecorder: function (options: object) {
      const stop = jest.fn();
      mockRecorders.push({ options, stop });
      return { uri: 'file:///cache/Audio/1.m4a', prepareToRecordAsync: async () => {}, stop };
    },
  },
}));

it('calls a picture that the picker wrote anew by what it is now', async () => {
  const image = (uri: string, mimeType: string): ImagePickerAsset => ({
    type: 'image',
    uri,
    mimeType,
    width: 1,
    height: 1,
  });
  const pictures = [
    image('file:///1.jpeg', 'image/heic'),
    image('file:///2.webp', 'image/webp'),
    image('file:///3.png', 'image/png'),
  ];
  await expect(Promise.all(pictures.map(nameByContent))).resolves.toEqual([
    image('file:///1.jpeg', 'image/jpeg'),
    image('file:///2.jpeg', 'image/jpeg'),
    image('file:///3.png', 'image/png'),
  ]);
  expect(mockMove.mock.calls).toEqual([[{ from: 'file:///2.webp', to: 'file:///2.jpeg' }]]);
});

it('finds the photo that the camera wrote while the app was ended', async () => {
  Object.assign(mockPickerFiles, { 'earlier.jpeg': [9, 99.5], 'given-up.jpeg': [0, 100.2] });
  await expect(findUnreadPhoto(100_000)).resolves.toBeNull();
  mockPickerFiles['taken.jpeg'] = [5000, 130.1];
  await expect(findUnreadPhoto(100_000)).resolves.toEqual({
    uri: 'file:///cache/ImagePicker/taken.jpeg',
    mimeType: 'image/jpeg',
    fileName: 'taken.jpeg',
    fileSize: 5000,
  });
});

it('tells the recorder of its settings when it is made, and keeps no file without sound', async () => {
  const recorder = openRecorder();
  const settings = { sampleRate: 44100, numberOfChannels: 1, bitRate: 64000 };
  await recorder.prepare({ ...settings, isMeteringEnabled: true });
  const [made] = mockRecorders;
  expect(made?.options).toEqual({
    ...settings,
    isMeteringEnabled: true,
    extension: '.m4a',
    outputFormat: 'mpeg4',
    audioEncoder: 'aac',
  });

  made?.stop.mockResolvedValue({ url: 'file:///cache/Audio/1.m4a', durationMillis: 900 });
  await recorder.stop();
  expect(mockDelete).not.toHaveBeenCalled();
  made?.stop.mockResolvedValue({ durationMillis: 5 });
  await recorder.stop();
  expect(mockDelete).toHaveBeenCalledWith('file:///cache/Audio/1.m4a');
});

it('leaves voice notes audible on a phone set to vibrate', async () => {
  await setRecordingMode(true);
  await setRecordingMode(false);
  expect(mockPlaysOnVibrate).toBe(true);
});

const LOADING = { playing: false, isLoaded: false, error: null };

it('loads a sound when it is first played, and shows that it plays from the press on', () => {
  const { result, unmount } = renderHook(() => useSound('https://files.example/note'));
  expect(mockOpenPlayer).not.toHaveBeenCalled();

  act(() => void result.current.player.play());
  expect(mockOpenPlayer.mock.calls).toEqual([['https://files.example/note']]);
  tellOfSound(LOADING);
  expect(result.current.status.playing).toBe(true);
  tellOfSound({ ...LOADING, playing: true, isLoaded: true });
  expect(result.current.status.playing).toBe(true);
  // It came to its end.
  tellOfSound({ ...LOADING, isLoaded: true });
  expect(result.current.status.playing).toBe(false);

  unmount();
  expect(mockPlayer.release).toHaveBeenCalledTimes(1);
});

it('keeps the failure of a sound, which the player tells once, until it gets another link', () => {
  const { result } = renderHook(() => useSound('https://files.example/gone'));
  act(() => void result.current.player.play());
  tellOfSound({ ...LOADING, error: 'Source error' }, LOADING);
  expect(result.current.status).toMatchObject({ failed: true, playing: false });

  act(() => result.current.player.replace('https://files.example/new'));
  expect(mockPlayer.replace).toHaveBeenCalledWith('https://files.example/new');
  expect(result.current.status.failed).toBe(false);
});
