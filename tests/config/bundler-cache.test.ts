import { execFileSync } from 'node:child_process';

/** Under which key the bundler keeps the modules of a build with these settings. */
function cacheKey(settings: Record<string, string>): string {
  const key = execFileSync('node', ['-p', "require('./metro.config.js').cacheVersion"], {
    encoding: 'utf8',
    env: { PATH: process.env.PATH, ...settings },
  });
  return key.trim();
}

test("a build never gets another one's settings from the bundler's cache", () => {
  const release = cacheKey({ EXPO_PUBLIC_API_URL: 'https://service.test' });
  const forTesters = {
    EXPO_PUBLIC_TESTER_CODE: '424242',
    EXPO_PUBLIC_API_URL: 'https://service.test',
  };
  expect(cacheKey(forTesters)).not.toBe(release);
  expect(cacheKey({ EXPO_PUBLIC_API_URL: 'https://service.test', HOME: '/elsewhere' })).toBe(
    release,
  );
});
