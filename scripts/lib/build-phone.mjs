// Builds the phone's bundle as plain JavaScript, for tests/phone/phone.mjs. Resolves to its file.
import { readdirSync } from 'node:fs';
import path from 'node:path';

import { exportProject } from './expo-export.mjs';

export async function buildPhone({ out, ...options }) {
  await exportProject({ platform: 'android', out, args: ['--no-bytecode'], ...options });
  return phoneBundleIn(out);
}

export function phoneBundleIn(out) {
  const folder = path.join(out, '_expo/static/js/android');
  return path.join(
    folder,
    readdirSync(folder).find((name) => name.endsWith('.js')),
  );
}
