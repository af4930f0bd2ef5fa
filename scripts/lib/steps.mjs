// Runs the steps of a check: those of one group side by side, a group after the other, and says how each ended.
import { spawn } from 'node:child_process';

import { CI_ENVIRONMENT } from './setup.mjs';

/** A step that passed says with it what stands at the end all the same. */
export const SAY_AT_END = '# at the end: ';

function runStep({ name, command, env }) {
  const started = Date.now();
  return new Promise((resolve) => {
    const child = spawn(command, {
      shell: true,
      env: { ...CI_ENVIRONMENT, ...env },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    const output = [];
    child.stdout.on('data', (data) => output.push(data));
    child.stderr.on('data', (data) => output.push(data));
    child.on('close', (code) => {
      const passed = code === 0;
      const seconds = ((Date.now() - started) / 1000).toFixed(0);
      console.log(`${passed ? '✓' : '✗'} ${name} (${seconds} s)`);
      const text = Buffer.concat(output).toString();
      if (!passed) console.log(`\n${text}\n`);
      resolve({ name, passed, text });
    });
  });
}

/** Every step of a group runs, also after a failure; the next group only when all of this one passed. */
export async function runGroups(groups) {
  const results = [];
  for (const group of groups) {
    const ended = await Promise.all(group.map(runStep));
    results.push(...ended);
    if (ended.some((step) => !step.passed)) break;
  }
  return results;
}

export function report(results, planned) {
  const failed = results.filter((step) => !step.passed);
  const notRun = planned - results.length;
  console.log('');
  for (const step of results) {
    const counts = step.text.match(
      /^(Tests: .*|# (tests|pass|fail) \d+|ℹ (tests|pass|fail) \d+)$/gm,
    );
    console.log(
      `${step.passed ? 'passed' : 'FAILED'}  ${step.name}${counts ? `: ${counts.join(', ').replace(/Tests: +|[#ℹ] /g, '')}` : ''}`,
    );
  }
  for (const { text } of results)
    for (const line of text.split('\n'))
      if (line.startsWith(SAY_AT_END)) console.log(line.slice(SAY_AT_END.length));
  if (notRun > 0) console.log(`not run: ${notRun}, because of the failure before them`);
  console.log(`\nchecks: ${results.length - failed.length} passed, ${failed.length} failed`);
  process.exit(failed.length > 0 ? 1 : 0);
}
