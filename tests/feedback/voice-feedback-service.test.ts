import { watchNetworkBack } from '@/services/feedback/network-back';
import {
  deleteVoicePartFile,
  keepVoicePartFile,
  keepVoiceScreenshotFile,
} from '@/services/feedback/voice-feedback-files';
import {
  getVoiceFeedbackStatus,
  listMyVoiceRecordings,
  startVoiceRecording,
  submitVoiceFeedbackNote,
  uploadVoicePart,
} from '@/services/feedback/voice-feedback.service';
import { phoneFiles, phoneStorage } from '@/tests/fakes/files';
import { setNetworkState } from '@/tests/fakes/network-state';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();
const API = '/api/v1/feedback/voice';

const STATUS = {
  enabled: true,
  consentVersion: ' v2 ',
  retentionDays: 30.4,
  maxSeconds: 600,
  remainingSecondsToday: -5,
  partTargetSeconds: 30,
  partMaxSeconds: 40,
  partMaxBytes: 1000,
};
const LINE = { key: 'voice', title: ' Your voice ', body: 'We keep it.' };

it.each<[string, object, object]>([
  ['what is needed', {}, { enabled: true, consentVersion: 'v2', remainingSecondsToday: 0 }],
  ['parts that cannot be', { partTargetSeconds: 41 }, { enabled: false, maxSeconds: 0 }],
  ['no time for today', { remainingSecondsToday: null }, { enabled: false }],
  ['a number as text', { maxSeconds: '600' }, { enabled: false }],
  ['a blank consent version', { consentVersion: ' ' }, { enabled: false }],
  [
    'writing switched off',
    { enabled: false, writtenFeedbackOpen: false },
    { enabled: false, writtenFeedbackOpen: false },
  ],
  ['late uploads', { lateUploadDays: 400 }, { lateUploadDays: 90 }],
  ['no late uploads', { lateUploadDays: 0 }, { enabled: true, lateUploadDays: undefined }],
  ['no language chosen', { spokenLanguage: null }, { spokenLanguage: null }],
  ['a new language', { spokenLanguage: 'fr' }, { enabled: true, spokenLanguage: undefined }],
  ['a notice', { consentLines: [LINE] }, { consentLines: [{ ...LINE, title: 'Your voice' }] }],
  [
    'half a notice',
    { consentLines: [LINE, { ...LINE, body: ' ' }] },
    { enabled: true, consentLines: undefined },
  ],
])('reads a status with %s', async (_what, changes, read) => {
  service.on('GET', `${API}/status`, { data: { ...STATUS, ...changes } });
  expect(await getVoiceFeedbackStatus()).toMatchObject(read);
});

describe('starting a recording', () => {
  const start = (data: object) => {
    service.on('POST', `${API}/recordings`, { data });
    return startVoiceRecording({
      clientRecordingId: 'c1',
      area: 'customer',
      consentVersion: 'v2',
      appVersion: '1.0.0',
      continuesRecordingId: null,
      reviewerName: ` ${'n'.repeat(150)} `,
      reviewerPhone: '  ',
    });
  };

  it.each([
    [{ recordingId: 'r1', limits: { maxSeconds: 900, remainingSecondsToday: -1 } }, 900, 0],
    [{ id: 'r1', limitSeconds: 0, maxSeconds: 600, remainingSecondsToday: 70 }, 600, 70],
    [{ id: 'r1' }, null, null],
  ])('reads the limits of %j', async (data, limitSeconds, remainingSecondsToday) => {
    expect(await start(data)).toEqual({ id: 'r1', limitSeconds, remainingSecondsToday });
    expect(service.calls[0]?.body).toEqual({
      clientRecordingId: 'c1',
      area: 'customer',
      consentVersion: 'v2',
      appVersion: '1.0.0',
      client: 'apk',
      reviewerName: 'n'.repeat(120),
    });
  });

  it.each([{}, { id: '' }, { id: 'a.b' }, { id: '../r1' }, { id: 'x'.repeat(65) }])(
    'fails with an id that the phone could not keep it under: %j',
    async (data) => {
      await expect(start(data)).rejects.toThrow('The server did not return a recording.');
    },
  );
});

it('sends a part with its place in the recording, in whole milliseconds', async () => {
  service.on('PUT', `${API}/recordings/:id/parts/:index`, {});
  const bytes = new Uint8Array([1, 2]);
  const part = { bytes, mime: 'audio/mp4' as const, startMs: -3.2, durationMs: 0.4, sha256: 'ab' };
  await uploadVoicePart('r1', 3, part);
  expect(service.calls[0]).toMatchObject({
    params: { index: '3' },
    body: bytes,
    headers: {
      'content-type': 'audio/mp4',
      'x-part-start-ms': '0',
      'x-part-duration-ms': '1',
      'x-part-sha256': 'ab',
    },
  });
});

it('takes only a list for a list of recordings, and asks for a page that can be', async () => {
  service.on('GET', `${API}/recordings`, { data: { items: [{ id: 'r1', areas: 5 }, null] } });
  expect(await listMyVoiceRecordings(2.7)).toMatchObject({
    items: [{ id: 'r1', areas: null }],
    page: 2,
    total: 0,
  });
  service.on('GET', `${API}/recordings`, {});
  await expect(listMyVoiceRecordings(0)).rejects.toThrow();
  expect(service.calls.map(({ query }) => query.page)).toEqual(['2', '1']);
});

it('fails for a note without an id, since its pictures would have nowhere to go', async () => {
  service.on('POST', `${API}/notes`, { data: {} });
  const note = { clientNoteId: 'n1', area: 'customer' as const, route: '/home', text: 'Hi' };
  await expect(submitVoiceFeedbackNote(note)).rejects.toThrow('note recording id');
});

describe('the files of a recording', () => {
  const FOLDER = 'file:///documents/voice-feedback/r1/';

  it('moves a part to where the phone never clears it away, or leaves it where it is', async () => {
    phoneFiles.set('file:///cache/a.m4a', new Uint8Array(3));
    expect(await keepVoicePartFile('r1', 0, 'file:///cache/a.m4a')).toBe(`${FOLDER}0.m4a`);
    expect(phoneFiles.has('file:///cache/a.m4a')).toBe(false);
    expect(await keepVoicePartFile('r1', 1, 'file:///cache/b.m4a')).toBe('file:///cache/b.m4a');
  });

  it('keeps a screenshot before there is any part, and never half of one', async () => {
    const picture = { bytes: new Uint8Array(9), mime: 'image/png' as const };
    expect(await keepVoiceScreenshotFile('r1', 4, picture)).toBe(`${FOLDER}shot-4.png`);
    phoneStorage.freeBytes = 5;
    expect(await keepVoiceScreenshotFile('r1', 5, picture)).toBeUndefined();
    expect([...phoneFiles.keys()]).toEqual([FOLDER, `${FOLDER}shot-4.png`]);
  });

  it.each(['file:///cache/a.m4a', `${FOLDER}../../a.m4a`, 'file:///documents/voice-feedback-2'])(
    'leaves alone what is not its own: %s',
    async (uri) => {
      phoneFiles.set(uri, new Uint8Array(1));
      expect(await deleteVoicePartFile(uri)).toBe(true);
      expect(phoneFiles.has(uri)).toBe(true);
    },
  );
});

it('tells once that the phone is online again, and not when it always was', () => {
  const onBack = jest.fn();
  const end = watchNetworkBack(onBack);
  setNetworkState({ isConnected: true });
  expect(onBack).not.toHaveBeenCalled();
  setNetworkState({ isInternetReachable: false });
  setNetworkState({ isConnected: null, isInternetReachable: null });
  expect(onBack).not.toHaveBeenCalled();
  setNetworkState({ isConnected: true });
  setNetworkState({ isInternetReachable: true });
  expect(onBack).toHaveBeenCalledTimes(1);
  end();
  setNetworkState({ isConnected: false });
  setNetworkState({ isConnected: true });
  expect(onBack).toHaveBeenCalledTimes(1);
});
