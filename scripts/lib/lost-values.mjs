// Finds what the phone's compiler translates wrongly: `ok ? { a: 1, b: await read() } : other` gives `{}` there
// (facebook/hermes#1973). A function that waits is left and entered again in its middle, and what it made before that is
// gone unless the compiler kept it. No browser shows it.
import { execFile } from 'node:child_process';
import { createRequire } from 'node:module';
import path from 'node:path';
import { promisify } from 'node:util';

const FOLDERS = { darwin: 'osx-bin', linux: 'linux64-bin', win32: 'win64-bin' };
const compiler = path.join(
  path.dirname(createRequire(import.meta.url).resolve('hermes-compiler')),
  'hermesc',
  FOLDERS[process.platform],
  'hermesc',
);

/** The functions of a bundle that use a value which may not be there, each with its name and the texts in it. */
export async function functionsThatLoseValues(bundle) {
  const { stdout } = await promisify(execFile)(compiler, ['-O', '-w', '-dump-ir', bundle], {
    maxBuffer: Infinity,
  });
  return stdout
    .split('\nfunction_end')
    .flatMap((code) => code.match(/^generator inner [^]*/m) ?? [])
    .filter(losesValue)
    .map((code) => {
      const texts = new Set(code.match(/"[\w@/.-]{5,}"(?=: string)/g));
      return `${code.split('\n', 1)[0]} ${[...texts].slice(0, 8).join(' ')}`;
    });
}

/** In the compiler's notes a function has parts, `%BB7`, that end with where they lead, and values, `%12`. */
function losesValue(code) {
  const parts = new Map();
  const madeIn = new Map();
  for (const [, name, body] of code.matchAll(/^(%BB\d+):.*\n((?:(?!%BB).*\n?)*)/gm)) {
    const lines = body.trimEnd().split('\n');
    parts.set(name, { lines, next: lines.at(-1).match(/%BB\d+/g) ?? [] });
    for (const [, value] of body.matchAll(/^ *(%\d+) = /gm)) madeIn.set(value, name);
  }
  const [first] = parts.keys();
  const isReachedWithout = (part, leftOut) => {
    const reached = new Set([first]);
    for (const name of reached)
      for (const next of parts.get(name).next) if (next !== leftOut) reached.add(next);
    return leftOut !== first && reached.has(part);
  };

  // Where ways meet, the value depends on the part that one comes from.
  return [...parts.values()]
    .flatMap(({ lines }) => lines.filter((line) => line.includes(' = PhiInst ')))
    .flatMap((line) => [...line.matchAll(/(%\d+): [^,]+, (%BB\d+)/g)])
    .some(([, value, from]) => isReachedWithout(from, madeIn.get(value)));
}
