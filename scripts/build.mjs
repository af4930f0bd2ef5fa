// node scripts/build.mjs web|android FOLDER: the JavaScript of one build, as it is shipped.
import { buildWeb } from './lib/build-web.mjs';
import { exportProject, SERVICE_PLACEHOLDER } from './lib/expo-export.mjs';

const [platform, out] = process.argv.slice(2);

if (platform === 'web') {
  await buildWeb({ out, quiet: false });
} else {
  const settings = { EXPO_PUBLIC_API_URL: process.env.EXPO_PUBLIC_API_URL ?? SERVICE_PLACEHOLDER };
  await exportProject({ platform, out, quiet: false, settings });
}
