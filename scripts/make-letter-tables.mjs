// Writes utils/letter-tables.ts from the character tables of the Node.js that runs it:
//   node scripts/make-letter-tables.mjs
// The script engine of a phone knows only the letters of its own year, and initials must be the same on every phone.
import { writeFileSync } from 'node:fs';

const LAST = 0x10ffff;
const isLetterOrNumber = (text) => /^[\p{L}\p{N}]$/u.test(text);

const runs = []; // [first, last]
const capitals = []; // { first, last, step, shift }
for (let code = 0x80; code <= LAST; code += 1) {
  const text = String.fromCodePoint(code);
  if (!isLetterOrNumber(text)) continue;

  const run = runs.at(-1);
  if (run?.[1] === code - 1) run[1] = code;
  else runs.push([code, code]);

  const upper = [...text.toUpperCase()];
  // A capital of two letters is left to the script engine: those have not changed in twenty years.
  if (upper.length !== 1 || upper[0] === text) continue;
  const shift = upper[0].codePointAt(0) - code;
  const last = capitals.at(-1);
  const step = last ? code - last.last : 0;
  if (last?.shift === shift && step <= 2 && (last.step === 0 || last.step === step)) {
    last.step = step;
    last.last = code;
  } else {
    capitals.push({ first: code, last: code, step: 0, shift });
  }
}

const pack = (rows) => {
  let previous = 0;
  const words = rows.map(([first, last, ...rest]) => {
    const word = [first - previous, last - first, ...rest].map((n) => n.toString(36)).join('.');
    previous = last;
    return word;
  });
  const lines = [''];
  for (const word of words) {
    if (`${lines.at(-1)} ${word}`.length > 90) lines.push('');
    lines[lines.length - 1] += ` ${word}`;
  }
  return lines.map((line, at) => `  '${at ? line : line.trim()}'`).join(' +\n');
};

writeFileSync(
  new URL('../utils/letter-tables.ts', import.meta.url),
  `// Written by scripts/make-letter-tables.mjs from Unicode ${process.versions.unicode}. Don't edit.
// Each word is a run of characters: its distance from the end of the run before, then its length, in base 36.

/** Letters and numbers beyond ASCII. */
export const LETTERS_AND_NUMBERS =
${pack(runs)};

/** Characters with a capital of one character; then the step within the run, and the distance to the capital. */
export const CAPITALS =
${pack(capitals.map(({ first, last, step, shift }) => [first, last, step, shift]))};
`,
);
