type Attribution = typeof import('@/services/onboarding/recruiter-attribution.service');

/** What is remembered lasts for one run of the app, so each test starts its own. */
function startApp(): Attribution {
  jest.resetModules();
  return jest.requireActual('@/services/onboarding/recruiter-attribution.service');
}

test.each([
  ['dalvenora://join/t?ref=%20Maria.S%20&channel=Flyer', { ref: 'maria.s', channel: 'flyer' }],
  ['dalvenora://join/t?recruiter_ref=m1&utm_source=fb#ref=x', { ref: 'm1', channel: 'fb' }],
  ['dalvenora://join/t?ref=&recruiter_ref=m1', null],
  ['dalvenora://join/t?ref=a.b&channel=a.b', { ref: 'a.b', channel: null }],
  [`dalvenora://join/t?ref=${'a'.repeat(65)}`, null],
  ['dalvenora://home', null],
])('%s', (link, remembered) => {
  expect(startApp().captureRecruiterAttributionAtStart(link)).toEqual(remembered);
});

test('the first recruiter stays, and is told to the service once', async () => {
  const app = startApp();
  app.captureRecruiterAttributionAtStart('dalvenora://?ref=first');
  app.captureRecruiterAttributionAtStart('dalvenora://?ref=second&channel=fb');
  const post = jest.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(undefined);
  expect(await app.sendRememberedRecruiterAttribution(post)).toBe(false);
  expect(await app.sendRememberedRecruiterAttribution(post)).toBe(true);
  expect(await app.sendRememberedRecruiterAttribution(post)).toBe(false);
  expect(post.mock.calls.map(([, body]) => body)).toEqual(
    Array(2).fill({ recruiterRef: 'first', recruiterChannel: 'fb' }),
  );
});

test('a recruiter is told once, also when two screens ask at the same time', async () => {
  const app = startApp();
  app.captureRecruiterAttributionAtStart('dalvenora://?ref=first');
  const post = jest.fn(() => Promise.resolve());
  await Promise.all([1, 2].map(() => app.sendRememberedRecruiterAttribution(post)));
  expect(post).toHaveBeenCalledTimes(1);
});
