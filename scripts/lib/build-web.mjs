// Builds the browser version of the app. The service's address isn't known yet: serve-web puts it in.
import { spawn } from 'node:child_process';

export const SERVICE_PLACEHOLDER = 'http://service.invalid';

export function buildWeb({ out, routes = 'app', quiet = true }) {
  return new Promise((resolve, reject) => {
    const build = spawn('npx', ['expo', 'export', '--platform', 'web', '--output-dir', out], {
      env: {
        ...process.env,
        CI: '1',
        EXPO_OFFLINE: '1',
        EXPO_NO_TELEMETRY: '1',
        APP_ROUTES: routes,
        EXPO_PUBLIC_API_URL: SERVICE_PLACEHOLDER,
      },
      stdio: ['ignore', quiet ? 'pipe' : 'inherit', quiet ? 'pipe' : 'inherit'],
    });
    let output = '';
    build.stdout?.on('data', (text) => (output += text));
    build.stderr?.on('data', (text) => (output += text));
    build.on('error', reject);
    build.on('close', (code) =>
      code === 0 ? resolve() : reject(new Error(`The browser build failed (${code}).\n${output}`)),
    );
  });
}
