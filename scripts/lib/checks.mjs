export const QUICK_CHECKS = [
  { name: 'types of the phone build', command: 'npx tsc --noEmit -p tsconfig.json' },
  { name: 'types of the browser build', command: 'npx tsc --noEmit -p tsconfig.web.json' },
  { name: 'lint and format', command: 'npm run --silent lint' },
  { name: 'unit and screen tests', command: 'npx jest --maxWorkers=50%' },
];

export const BUILDS = [
  { name: 'browser build', command: 'node scripts/build.mjs web dist/web' },
  { name: 'Android bundle', command: 'node scripts/build.mjs android dist/android' },
  { name: 'Android start', command: 'node --import tsx --test tests/phone/*.test.ts' },
  { name: 'Android project', command: 'node scripts/check-android-project.mjs' },
];

export const BROWSER_TESTS = [
  {
    name: 'browser tests',
    command: 'node scripts/browser-tests.mjs',
    env: { APP_DIST: 'dist/web' },
  },
];
