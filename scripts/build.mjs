// node scripts/build.mjs web|android FOLDER: the JavaScript of one build, as it is shipped.
import { spawnSync } from 'node:child_process';

import { buildWeb } from './lib/build-web.mjs';
import { CI_ENVIRONMENT } from './lib/setup.mjs';

const [platform, out] = process.argv.slice(2);

if (platform === 'web') {
  await buildWeb({ out, quiet: false });
} else {
  const { status } = spawnSync(
    'npx',
    ['expo', 'export', '--platform', 'android', '--output-dir', out],
    {
      stdio: 'inherit',
      env: { EXPO_PUBLIC_API_URL: 'https://service.invalid', ...CI_ENVIRONMENT },
    },
  );
  process.exit(status ?? 1);
}
