// Runs the tests in the browser: all of them, or the files that are named. Four at once, a page may come later than its test
// waits for it: files that fail run once more, one by one, and the output tells of both. What fails again has failed.
import { spawn } from 'node:child_process';
import { readdirSync } from 'node:fs';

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

function run(tests, atOnce) {
  return new Promise((resolve) => {
    const options = ['--import', 'tsx', '--test', `--test-concurrency=${atOnce}`];
    const child = spawn('node', [...options, ...tests], { stdio: ['ignore', 'pipe', 'inherit'] });
    let output = '';
    child.stdout.on('data', (data) => {
      output += data;
      process.stdout.write(data);
    });
    child.on('close', (code) => resolve({ hasPassed: code === 0, output }));
  });
}

const { hasPassed, output } = await run(files, 4);
if (hasPassed) process.exit(0);

// Only a test that failed comes with its place.
const failed = files.filter((file) => output.includes(`/${file}:`));
if (failed.length === 0 || failed.length > MOST_TRIED_AGAIN) process.exit(1);
console.log(`\n# Once more, one by one: ${failed.join(', ')}\n`);
process.exit((await run(failed, 1)).hasPassed ? 0 : 1);
