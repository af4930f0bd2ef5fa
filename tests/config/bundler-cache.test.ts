import { execFileSync } from 'node:child_process';

/** Under which key the bundler keeps the modules of a build with these settings. */
const cacheKey = (settings: Record<string, string>): string =>
  execFileSync('node', ['-p', "require('./metro.config.js').cacheVersion"], {
    encoding: 'utf8',
    env: { ...process.env, ...settings },
  });

test("a build never gets another one's settings from the bundler's cache", () => {
  const release = cacheKey({});
  expect(cacheKey({ EXPO_PUBLIC_TESTER_CODE: '424242' })).not.toBe(release);
  expect(cacheKey({ COLUMNS: '40' })).toBe(release);
});
