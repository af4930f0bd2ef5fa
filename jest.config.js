const fs = require('node:fs');
const path = require('node:path');

const preset = require('jest-expo/android/jest-preset');

// Times are Manila's on every phone: the tests run as on one that is set to New York.
process.env.TZ = 'America/New_York';

// A test never touches a real device: each module of tests/fakes stands in for the platform module of its name.
const fakes = fs
  .readdirSync(path.join(__dirname, 'tests/fakes'))
  .filter((name) => /\.tsx?$/.test(name))
  .map((name) => name.replace(/\.tsx?$/, ''));

module.exports = {
  preset: 'jest-expo/android',
  testEnvironment: '<rootDir>/tests/environment.js',
  // The first test of a file pays for loading the screens, on a busy machine for long.
  testTimeout: 90000,
  testMatch: ['<rootDir>/tests/**/*.test.ts', '<rootDir>/tests/**/*.test.tsx'],
  testPathIgnorePatterns: ['/node_modules/', '<rootDir>/tests/(browser|phone)/'],
  modulePathIgnorePatterns: ['<rootDir>/dist/', '<rootDir>/android/', '<rootDir>/.expo/'],
  setupFilesAfterEnv: ['<rootDir>/tests/setup.ts'],
  moduleNameMapper: {
    ...Object.fromEntries(
      fakes.map((name) => [`^@/platform/${name}$`, `<rootDir>/tests/fakes/${name}`]),
    ),
    '^@/(.*)$': '<rootDir>/$1',
  },
  // The icon package ships ES modules only.
  transform: { ...preset.transform, '\\.mjs$': preset.transform['\\.[jt]sx?$'] },
  transformIgnorePatterns: preset.transformIgnorePatterns.map((pattern) =>
    pattern.replace('(?!', '(?!lucide-react-native|'),
  ),
};
