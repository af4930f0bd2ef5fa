import { REQUEST_LIMITS } from '@/constants/request-limits';
import { ApiError, type ApiFailure } from '@/services/http/api-client/types';
import { mediaUrl } from '@/services/media/job-media.service';
import { apiErrorInfo, describeMediaError } from '@/services/media/media-errors';
import {
  formatLimitDuration,
  formatMediaMegabytes,
  voiceSecondsThatFit,
} from '@/services/media/media-limits';
import { resolveMime, unsupportedVideoTypeCopy } from '@/services/media/media-mime';

const answer = (status: number, error: ApiFailure = {}) => new ApiError(status, { error }, '');

test.each<[Parameters<typeof resolveMime>, string | null]>([
  [['voice', null, 'file:///cache/note.m4a'], 'audio/mp4'],
  [['voice', 'video/mp4'], 'audio/mp4'],
  [['voice', undefined, 'note.3gp'], 'audio/3gpp'],
  [['photo', 'image/jpg'], 'image/jpeg'],
  [['photo', 'IMAGE/PNG; charset=binary', 'x.jpg'], 'image/png'],
  [['photo', 'application/octet-stream', 'content://x/a.WEBP?w=1'], 'image/webp'],
  [['photo', 'image/heic', 'a.heic'], null],
  [['video', 'audio/mp4', 'clip.mp4'], null],
  [['video', 'video/webm', 'clip.webm'], null],
  [['video', 'video/webm', 'clip.webm', ['video/webm']], 'video/webm'],
  [['video', 'video/mp4', 'clip.mp4', ['video/quicktime']], null],
])('%j has the type %s', (file, type) => {
  expect(resolveMime(...file)).toBe(type);
});

test('the video types that can be chosen are named as a sentence', () => {
  expect(unsupportedVideoTypeCopy()).toContain('Choose an MP4, MOV or 3GP video.');
  expect(unsupportedVideoTypeCopy(['video/quicktime'])).toContain('Choose a MOV video.');
  expect(unsupportedVideoTypeCopy([])).toContain('Adding videos is not possible right now.');
});

test.each<[string, Parameters<typeof describeMediaError>, string]>([
  [
    'a lost connection',
    [new TypeError('Network request failed'), 'photo'],
    'This photo is waiting for a connection.',
  ],
  [
    'a fault of the service',
    [answer(503), 'voice'],
    'This voice note could not be added just now.',
  ],
  ['an unknown refusal', [answer(400, { code: 'odd' }), 'video'], 'This video could not be added.'],
  [
    'a code named like a part of every object',
    [answer(400, { code: 'constructor' })],
    'This photo, video or voice note could not be added.',
  ],
  [
    'a long video',
    [answer(400, { code: 'too_long' }), null, { videoMaxSeconds: 90 }],
    'This video is longer than 1 minute 30 seconds.',
  ],
  [
    'a long voice note',
    [answer(400, { code: 'VOICE_TOO_LONG' })],
    `Voice notes can be up to ${formatLimitDuration(REQUEST_LIMITS.voiceMaxSeconds)}.`,
  ],
  [
    'a type that only some lists have',
    [answer(415, { code: 'type_not_allowed' }), 'video', { videoMimeTypes: ['video/mp4'] }],
    'This video type is not supported. Choose an MP4 video.',
  ],
])('%s is put into a sentence', (_name, failure, sentence) => {
  expect(describeMediaError(...failure)).toContain(sentence);
});

test('a refusal is read only as far as it can be trusted', () => {
  expect(apiErrorInfo(answer(409, { code: 7, nextIndex: 2.5, message: 'no' }))).toEqual({
    status: 409,
    code: null,
    nextIndex: null,
    message: 'no',
  });
  expect(apiErrorInfo(answer(409, { nextIndex: 0 })).nextIndex).toBe(0);
});

test('limits are written as people say them', () => {
  const mebibytes = [10, 80, 1.5, 12.4, 9.97, -1].map((count) =>
    formatMediaMegabytes(count * 1048576),
  );
  expect(mebibytes).toEqual(['10 MB', '80 MB', '1.5 MB', '12 MB', '10.0 MB', '0 MB']);
  expect(formatLimitDuration(30.4)).toBe('30 seconds');
});

test.each([
  [60, 2097152, 60],
  [600, 2097152, 235],
  [60, 500000, 56],
  [60, 1000, 1],
  [90.7, null, 90],
  [0.5, undefined, 1],
])('a limit of %s seconds and %s bytes leaves %s seconds to speak', (seconds, bytes, longest) => {
  expect(voiceSecondsThatFit(seconds, bytes)).toBe(longest);
});

test.each([
  ['/api/v1/job-media/1/file', 'http://service.test/api/v1/job-media/1/file'],
  ['photos/1.jpg', 'http://service.test/photos/1.jpg'],
  ['HTTPS://cdn.test/1.jpg', 'HTTPS://cdn.test/1.jpg'],
  [7, null],
])('the stored path %s is shown from %s', (path, link) => {
  expect(mediaUrl(path)).toBe(link);
});
