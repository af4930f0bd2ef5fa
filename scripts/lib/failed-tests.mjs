// A reporter for `node --test`: one line of JSON for each test that failed, with its file and what it waited for.
import { stripVTControlCharacters } from 'node:util';

const WORDLESS = ['subtestsFailed', 'cancelledByParent'];

/** "locator.click: Timeout 60000ms exceeded. waiting for getByRole('button')" */
function reasonOf({ cause, message }) {
  const lines = stripVTControlCharacters(String(cause?.message ?? cause ?? message)).split('\n');
  const awaited = lines.find((line) => line.includes('waiting for '));
  return [lines[0], awaited?.replace(/^\W+/, '')].filter(Boolean).join(' ');
}

export default async function* failedTests(events) {
  for await (const { type, data } of events) {
    if (type !== 'test:fail' || WORDLESS.includes(data.details.error.failureType)) continue;
    const { file, name, details } = data;
    yield `${JSON.stringify({ file, name, reason: reasonOf(details.error) })}\n`;
  }
}
