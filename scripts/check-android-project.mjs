// Generates the native Android project apart from the checkout and checks what the app relies on in it.
import { spawnSync } from 'node:child_process';
import { cpSync, existsSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { CI_ENVIRONMENT } from './lib/setup.mjs';

const folder = mkdtempSync(path.join(tmpdir(), 'dalvenora-android-'));
try {
  for (const part of ['package.json', 'app.config.ts', 'tsconfig.json', 'assets/app']) {
    cpSync(part, path.join(folder, part), { recursive: true });
  }
  symlinkSync(path.resolve('node_modules'), path.join(folder, 'node_modules'));
  const made = spawnSync('npx', ['expo', 'prebuild', '--platform', 'android', '--no-install'], {
    cwd: folder,
    env: CI_ENVIRONMENT,
    encoding: 'utf8',
  });
  if (made.status !== 0)
    throw new Error(`The native project could not be made.\n${made.stdout}\n${made.stderr}`);

  const main = path.join(folder, 'android/app/src/main');
  const manifest = readFileSync(path.join(main, 'AndroidManifest.xml'), 'utf8');
  const expectations = {
    'asks for the right to install packages': manifest.includes(
      'android.permission.REQUEST_INSTALL_PACKAGES',
    ),
    'asks for the camera, the microphone and the place': [
      'CAMERA',
      'RECORD_AUDIO',
      'ACCESS_FINE_LOCATION',
    ].every((name) => manifest.includes(`android.permission.${name}`)),
    'leaves the right to draw over other apps alone':
      /SYSTEM_ALERT_WINDOW" tools:node="remove"/.test(manifest),
    // Otherwise a phone in dark mode writes white on the app's white.
    'stays light on a phone in dark mode': /user_interface_style"[^>]*>light</.test(
      readFileSync(path.join(main, 'res/values/strings.xml'), 'utf8'),
    ),
    'opens links of the scheme "dalvenora"': manifest.includes('android:scheme="dalvenora"'),
    'keeps its data out of the phone’s backup': manifest.includes('android:allowBackup="false"'),
    'has an icon': existsSync(path.join(main, 'res/mipmap-xxxhdpi')),
    'has a splash picture': existsSync(
      path.join(main, 'res/drawable-xxxhdpi/splashscreen_logo.png'),
    ),
  };
  const missing = Object.keys(expectations).filter((name) => !expectations[name]);
  if (missing.length > 0)
    throw new Error(`The native project no longer …\n- ${missing.join('\n- ')}\n\n${manifest}`);
  console.log('The native project is as the app needs it.');
} finally {
  rmSync(folder, { recursive: true, force: true });
}
