import { waitFor } from '@testing-library/react-native';

import { resolveProgramSwitches, useProgramSwitches } from '@/areas/account/useProgramSwitches';
import {
  resolveRequestFirstBooking,
  useRequestFirstBookingState,
} from '@/areas/catalogue/useRequestFirstBooking';
import { REQUEST_LIMITS } from '@/constants/request-limits';
import { resolveFeatureFlags } from '@/hooks/useFeatureFlags';
import {
  REQUEST_CONFIG_DEFAULTS,
  resolveRequestConfig,
  useRequestConfigState,
} from '@/hooks/useRequestConfig';
import { fakeService } from '@/tests/support/fake-service';
import { renderAppHook } from '@/tests/support/render';

const service = fakeService();

test.each([{}, null, 'text', { jobMedia: null }])(
  'the record %j leaves every value at its default',
  (record) => expect(resolveRequestConfig(record)).toEqual(REQUEST_CONFIG_DEFAULTS),
);

test.each([
  [{ requestPreferredDaysAhead: 31 }, { requestPreferredDaysAhead: 14 }],
  [{ requestPreferredDaysAhead: 30 }, { requestPreferredDaysAhead: 30 }],
  [{ minimumQuoteAmount: 5000 }, { minimumQuoteAmount: 10000 }],
  [{ minimumQuoteAmount: 1000001 }, { minimumQuoteAmount: 10000 }],
  [{ minimumQuoteAmount: 50000 }, { minimumQuoteAmount: 50000 }],
  [
    { requestAsapHours: 1.5, requestMaxRounds: '5' },
    { requestAsapHours: 1.5, requestMaxRounds: 3 },
  ],
  [{ requestAsapHours: 0 }, { requestAsapHours: 4 }],
  [{ requestAsapHours: Infinity }, { requestAsapHours: 4 }],
  [{ requestShowDeclinedAmount: 'true' }, { requestShowDeclinedAmount: false }],
  [
    { jobMedia: { voiceMaxSeconds: 90 } },
    { jobMedia: { voiceMaxSeconds: 90, chatVoiceMaxSeconds: 60 } },
  ],
  [
    { jobMedia: { voiceMaxSeconds: 45 } },
    { jobMedia: { voiceMaxSeconds: 45, chatVoiceMaxSeconds: 45 } },
  ],
  [
    { jobMedia: { requestVoiceMaxSeconds: 20, voiceMaxSeconds: 45 } },
    { jobMedia: { voiceMaxSeconds: 20, chatVoiceMaxSeconds: 45 } },
  ],
  [
    { jobMedia: { maxVideos: 0, maxPhotos: -1 } },
    { jobMedia: { maxVideos: 0, maxPhotos: REQUEST_LIMITS.maxPhotos } },
  ],
  [
    { jobMedia: { videoMimeTypes: ['video/webm', 'video/avi', 'video/mp4'] } },
    { jobMedia: { videoMimeTypes: ['video/mp4', 'video/webm'] } },
  ],
  [{ jobMedia: { videoMimeTypes: null } }, { jobMedia: { videoMimeTypes: [] } }],
])('%j is read as %j', (record, expected) => {
  expect(resolveRequestConfig(record)).toMatchObject(expected);
});

test('programmes, features and the request-first switch take exact values only', () => {
  expect(resolveProgramSwitches({ sukiProgramEnabled: 1, referralOffer: false })).toEqual({
    referralProgramEnabled: false,
    sukiProgramEnabled: false,
    rewardsPromosEnabled: false,
    referralOffer: null,
  });
  expect(
    resolveProgramSwitches({ referralOffer: { referrerRewardPhp: 150, refereeRewardPhp: 'x' } }),
  ).toMatchObject({
    referralOffer: { referrerRewardPhp: 150, refereeRewardPhp: 100, minCompletedBookingPhp: 500 },
  });
  expect(resolveFeatureFlags({ featureFlags: { promoRedemptionEnabled: true } })).toEqual({
    promoRedemptionEnabled: true,
    abTestingEnabled: false,
    businessContractBookingEnabled: false,
  });
  expect(
    [null, 'false', false].map((value) =>
      resolveRequestFirstBooking({ requestFirstBooking: value }),
    ),
  ).toEqual([true, true, false]);
});

test('all readers share one read, and follow its answer', async () => {
  service.on('GET', '/api/v1/config', { data: { requestMaxRounds: 5, sukiProgramEnabled: true } });
  const { result } = renderAppHook(() => [useRequestConfigState(), useProgramSwitches()] as const);
  expect(result.current).toMatchObject([
    { settled: false, config: { requestMaxRounds: 3 } },
    { status: 'loading' },
  ]);

  await waitFor(() =>
    expect(result.current[0]).toMatchObject({ settled: true, config: { requestMaxRounds: 5 } }),
  );
  expect(result.current[1]).toMatchObject({ status: 'ready', sukiProgramEnabled: true });
  expect(service.calls).toHaveLength(1);
});

test('a read that fails settles on the defaults', async () => {
  service.on('GET', '/api/v1/config', 'no-connection');
  const { result } = renderAppHook(
    () => [useRequestConfigState(), useProgramSwitches(), useRequestFirstBookingState()] as const,
  );
  await waitFor(() => expect(result.current[0].settled).toBe(true));
  expect(result.current).toMatchObject([
    { config: REQUEST_CONFIG_DEFAULTS },
    { status: 'ready', referralProgramEnabled: false },
    { requestFirst: true, settled: true },
  ]);
});
