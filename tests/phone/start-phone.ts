import { execFile } from 'node:child_process';
import path from 'node:path';
import { promisify } from 'node:util';

type StartOptions = {
  bundle: string;
  /** The local service's address. */
  service: string;
  /** It has all the packages that ours goes without. */
  isOtherApp?: boolean;
  /** A text of the screen that is waited for. */
  until: string;
  /** The session on the phone. */
  stored?: Record<string, string>;
  /** That opens the app. */
  link?: string;
  /** Once the text is there it is touched, and the app fails with these words. */
  fails?: string;
  latencyMs?: number;
  /** What somebody does who hears the screen; each waits for the stop that its pattern fits. */
  steps?: (
    | { type: string; text: string }
    | { press: string }
    | { hear: string }
    | { choose: string }
    | { back: true }
  )[];
  /** The picture that was taken while Android ended the app behind its camera. */
  photo?: string;
  compiled?: string;
  count?: boolean;
};

type PhoneStart = {
  isShown: boolean;
  ms: number;
  /** What stands on the screen. */
  texts: string[];
  /** What TalkBack says there after the last step. */
  spoken?: string[];
  /** The calls to the service, and when crash reporting began. */
  events: string[];
  errors: string[];
  /** For another start. */
  stored: Record<string, string>;
  /** What the phone is given to send when the app fails. */
  report?: string;
  ran?: { modules: number; characters: number };
};

/** Runs `phone.mjs` in a process of its own. `flags` are for its engine. */
export async function startPhone(options: StartOptions, flags: string[] = []): Promise<PhoneStart> {
  const script = path.join(__dirname, 'phone.mjs');
  const { stdout } = await promisify(execFile)('node', [...flags, script, JSON.stringify(options)]);
  return JSON.parse(stdout) as PhoneStart;
}
