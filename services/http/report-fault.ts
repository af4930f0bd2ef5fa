/** Reads and presses fail quietly: "Couldn't load" for the person, and nobody else hears of it. Faults of the app are reported. */
import { reportError } from '@/platform/crash-reports';
import { isCodeFault } from '@/services/http/error-message';
import { UNREADABLE_ANSWER } from '@/services/http/service-answer';
import { isRecord } from '@/utils/records';

const reported = new Set<string>();

/** The texts of these may quote the answer, and with it what somebody has written. */
function textOf(error: Error): string {
  if ('issues' in error && Array.isArray(error.issues))
    return error.issues
      .filter(isRecord)
      .map(({ code, path }) => `${String(code)} at ${Array.isArray(path) ? path.join('.') : ''}`)
      .join(', ');
  return error.name === 'SyntaxError' ? 'No JSON' : error.message;
}

/** Takes refusals and lost networks too, and leaves them alone. Each fault is reported once in a run of the app. */
export function reportFault(error: unknown): void {
  const isFault =
    isCodeFault(error) || (error instanceof Error && error.name === UNREADABLE_ANSWER);
  if (!isFault) return;
  const { name, stack } = error;
  const text = textOf(error);
  // Where it happened, without the first lines, which repeat the text.
  const place = stack?.split('\n').filter((line) => /^\s+at |@/.test(line)) ?? [];
  const known = `${name} ${text} ${place[0]}`;
  if (reported.has(known)) return;
  reported.add(known);
  const report = Object.assign(new Error(text), {
    name,
    stack: [`${name}: ${text}`, ...place].join('\n'),
  });
  reportError(report, 'service-data');
}
