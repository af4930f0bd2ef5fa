// Builds the JavaScript of an Expo project, as `npx expo export` does.
import { spawn } from 'node:child_process';

import { CI_ENVIRONMENT } from './setup.mjs';

/** Where the service is in builds that don't know yet: whoever runs one puts the address in. */
export const SERVICE_PLACEHOLDER = 'http://service.invalid';

export function exportProject({ platform, out, args = [], settings = {}, quiet = true, cwd }) {
  // The phone's bundle comes to the letter as the package gets it from Gradle: the engine's compiler makes it small.
  const form = platform === 'android' ? ['--no-minify'] : [];
  return new Promise((resolve, reject) => {
    const build = spawn(
      'npx',
      ['expo', 'export', '--platform', platform, '--output-dir', out, ...form, ...args],
      {
        cwd,
        env: { ...CI_ENVIRONMENT, EXPO_PUBLIC_API_URL: SERVICE_PLACEHOLDER, ...settings },
        stdio: ['ignore', quiet ? 'pipe' : 'inherit', quiet ? 'pipe' : 'inherit'],
      },
    );
    let output = '';
    build.stdout?.on('data', (text) => (output += text));
    build.stderr?.on('data', (text) => (output += text));
    build.on('error', reject);
    build.on('close', (code) =>
      code === 0
        ? resolve()
        : reject(new Error(`The build for ${platform} failed (${code}).\n${output}`)),
    );
  });
}
