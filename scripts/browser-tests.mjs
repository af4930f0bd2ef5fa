// Runs the tests in the browser: all of them, or the files that are named. Four at once, a page may come later than its test
// waits for it: files that fail run once more, one by one, and the end of `npm test` names them. What fails again has failed.
import { spawn } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { SAY_AT_END } from './lib/steps.mjs';

const FOLDER = 'tests/browser';
/** More than this isn't chance. */
const MOST_TRIED_AGAIN = 3;

const named = process.argv.slice(2);
const files =
  named.length > 0
    ? named
    : readdirSync(FOLDER)
        .filter((name) => name.endsWith('.test.ts'))
        .map((name) => `${FOLDER}/${name}`);

const notes = mkdtempSync(path.join(tmpdir(), 'browser-tests-'));

function run(tests, atOnce) {
  const failures = path.join(notes, `${atOnce}-at-once`);
  const options = [
    ...['--import', 'tsx', '--test', `--test-concurrency=${atOnce}`],
    ...['--test-reporter=tap', '--test-reporter-destination=stdout'],
    ...[
      '--test-reporter=./scripts/lib/failed-tests.mjs',
      `--test-reporter-destination=${failures}`,
    ],
  ];
  return new Promise((resolve) => {
    const child = spawn('node', [...options, ...tests], { stdio: 'inherit' });
    child.on('close', (code) => {
      const lines = readFileSync(failures, 'utf8').split('\n').filter(Boolean);
      resolve({ hasPassed: code === 0, failed: lines.map((line) => JSON.parse(line)) });
    });
  });
}

const { hasPassed, failed } = await run(files, 4);
if (hasPassed) process.exit(0);

const again = files.filter((file) => failed.some((one) => one.file.endsWith(`/${file}`)));
if (again.length === 0 || again.length > MOST_TRIED_AGAIN) process.exit(1);
console.log(`\n# Once more, one by one: ${again.join(', ')}\n`);
const second = await run(again, 1);
console.log('');
for (const { file, name, reason } of failed)
  console.log(`${SAY_AT_END}tried again: ${path.basename(file)}, "${name}": ${reason}`);
process.exit(second.hasPassed ? 0 : 1);
