import {
  analyzeWorkPhotoQuality,
  isTransientPhotoSaveError,
  saveWorkPhotoWithRetry,
} from '@/areas/provider-tools/work-photos';
import { ApiError } from '@/services/http/api-client.service';

const failed = (status: number) => new ApiError(status, null, '');

test.each([
  [{ width: 599, height: 800 }, ['too_small']],
  [{ width: 600, height: 450, avgBrightness: 45, sharpnessScore: 15 }, []],
  [{ height: 400 }, ['too_small']],
  [{ width: Number.NaN, height: null }, []],
  [
    { width: 4000, height: 3000, avgBrightness: 30, sharpnessScore: 10 },
    ['too_dark', 'too_blurry'],
  ],
  [{ avgBrightness: 240 }, ['too_bright']],
])('a photo of %j gets the tips %j', (photo, codes) => {
  expect(analyzeWorkPhotoQuality(photo).map(({ code }) => code)).toEqual(codes);
});

test.each([
  [failed(503), true],
  [failed(408), true],
  [failed(429), true],
  [failed(413), false],
  [new TypeError('Network request failed'), true],
  [Object.assign(new Error('Upload canceled because …'), { status: 503 }), false],
  [{ response: { status: 422 } }, false],
])('%p may pass: %p', (error, isTransient) => {
  expect(isTransientPhotoSaveError(error)).toBe(isTransient);
});

test('a photo is tried again as often as that may help', async () => {
  const failing = (times: number, error: unknown) => {
    let calls = 0;
    return jest.fn(async () => {
      calls += 1;
      if (calls <= times) throw error;
      return 'saved';
    });
  };
  const options = { retryDelayMs: -10 };
  await expect(saveWorkPhotoWithRetry(failing(2, failed(503)), options)).resolves.toEqual({
    result: 'saved',
    attempts: 3,
  });
  const busy = failing(9, failed(408));
  await expect(saveWorkPhotoWithRetry(busy, options)).rejects.toMatchObject({ status: 408 });
  expect(busy).toHaveBeenCalledTimes(3);
  const once = failing(9, failed(503));
  await expect(saveWorkPhotoWithRetry(once, { maxAttempts: 0.5 })).rejects.toBeDefined();
  expect(once).toHaveBeenCalledTimes(1);
});
