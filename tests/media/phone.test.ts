import type { ImagePickerAsset } from 'expo-image-picker';

import { openRecorder } from '../../platform/audio';
import { nameByContent } from '../../platform/rewritten-picture';

/** The libraries as they behave on a phone, where that isn't what their types say. */
const mockMove = jest.fn();
const mockDelete = jest.fn();
const mockRecorders: { options: object; stop: jest.Mock }[] = [];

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
