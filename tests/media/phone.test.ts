import { openRecorder } from '../../platform/audio';
import { loadImagePicker } from '../../platform/photo-picker';

/** The libraries as they behave on a phone, where that isn't what their types say. */
const mockPicked = jest.fn();
const mockMove = jest.fn();
const mockDelete = jest.fn();
const mockRecorders: { options: object; stop: jest.Mock }[] = [];

jest.mock('expo-image-picker', () => ({
  launchImageLibraryAsync: async () => ({ canceled: false, assets: mockPicked() }),
}));
jest.mock('expo-file-system/legacy', () => ({
  moveAsync: async (files: object) => mockMove(files),
  deleteAsync: async (uri: string) => mockDelete(uri),
}));
jest.mock('expo-file-system', () => ({}));
jest.mock('expo-audio', () => ({
  RecordingPresets: {
    HIGH_QUALITY: { extension: '.m4a', android: { outputFormat: 'mpeg4', audioEncoder: 'aac' } },
  },
  AudioModule: {
    AudioRecorder: class {
      uri = 'file:///cache/Audio/1.m4a';
      prepareToRecordAsync = async () => {};
      stop = jest.fn();
      constructor(readonly options: object) {
        mockRecorders.push(this);
      }
    },
  },
}));

it('calls a picture that the picker wrote anew by what it is now', async () => {
  const image = (uri: string, mimeType: string) => ({ type: 'image', uri, mimeType });
  mockPicked.mockReturnValue([
    image('file:///1.jpeg', 'image/heic'),
    image('file:///2.webp', 'image/webp'),
    image('file:///3.png', 'image/png'),
  ]);
  const picker = await loadImagePicker();
  const pick = (quality: number) => picker.launchLibrary({ mediaType: 'images', quality });

  expect((await pick(0.8)).assets).toEqual([
    image('file:///1.jpeg', 'image/jpeg'),
    image('file:///2.jpeg', 'image/jpeg'),
    image('file:///3.png', 'image/png'),
  ]);
  expect(mockMove.mock.calls).toEqual([[{ from: 'file:///2.webp', to: 'file:///2.jpeg' }]]);
  // At full quality the file is a copy of the original.
  expect((await pick(1)).assets).toEqual(mockPicked());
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
