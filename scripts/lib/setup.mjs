// Brings a fresh clone to the point where the other scripts can run: packages, and a browser for the tests.
import { spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';

import { findChromium } from './chromium.mjs';

export const CI_ENVIRONMENT = {
  ...process.env,
  CI: '1',
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
};

export function installPackages() {
  const installed = 'node_modules/.package-lock.json';
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync('package-lock.json').mtimeMs)
    return;
  console.log('Installing packages …');
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund'], { stdio: 'inherit' });
  if (status !== 0) stop('The packages could not be installed: see above.');
}

/** The letters of this one are wider than a phone's, so that texts are cut which have room there. */
const lacksFonts = () => String(spawnSync('fc-match', ['Arial']).stdout).includes('DejaVu');

export function installChromium() {
  if (findChromium() && !lacksFonts()) return;
  const mayInstall = process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0;
  if (mayInstall) {
    console.log('Installing Chromium and its fonts for the browser tests …');
    const quiet = { stdio: 'ignore', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
    spawnSync('apt-get', ['update'], quiet);
    spawnSync('apt-get', ['install', '-y', 'chromium', 'fonts-liberation'], quiet);
  }
  if (!findChromium()) {
    stop(
      'The browser tests need Chromium: install it (Debian: apt-get install chromium) or set CHROMIUM_PATH.',
    );
  }
}

function stop(sentence) {
  console.error(sentence);
  process.exit(1);
}
