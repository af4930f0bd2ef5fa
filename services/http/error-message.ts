import { ApiError, type ApiEnvelope } from '@/services/http/api-client.service';
import { SecureStorageClosedError } from '@/services/storage/secure-storage';
import { MINUTE_MS } from '@/utils/manila-clock';
import { formatShortDate, formatTime, manilaDayKey } from '@/utils/manila-date';
import { isRecord } from '@/utils/records';

export const NO_CONNECTION_MESSAGE = 'No connection. Try again.';
export const STORAGE_CLOSED_MESSAGE =
  "Your phone can't open its secure storage now. Unlock it and try again.";

/** How the platforms word a network that failed. */
const NETWORK_PHRASES = new Set([
  'failed to fetch',
  'load failed',
  'networkerror when attempting to fetch resource',
  'network request failed',
  'fetch failed',
  'network error',
]);

const ABORT_PHRASES = new Set([
  'the request was aborted.',
  'the operation was aborted.',
  'signal is aborted without reason',
  'aborted',
]);

const TYPE_WORDS = [
  'input|option|string|number|key|value|type|literal|union|element|date|email|url|email address',
  'UUID|UUIDv4|UUIDv6|nanoid|GUID|cuid|cuid2|ULID|XID|KSUID|ISO datetime|ISO date|ISO time|ISO duration',
  'IPv4 address|IPv6 address|MAC address|IPv4 range|IPv6 range',
  'base64-encoded string|base64url-encoded string|JSON string|E\\.164 number|JWT',
].join('|');

/** What validators write when nobody gave them a sentence for people. */
const SCHEMA_DEFAULTS = [
  new RegExp(`^Invalid (${TYPE_WORDS})(:| in |$)`, 'i'),
  /^Invalid \w+:/i,
  /^Too (small|big):/i,
  /^Unrecognized key/i,
  /^Required$/i,
  /\bexpected\b[\s\S]*\breceived\b/i,
];

/** What servers say of a fault when nobody gave them a sentence for people. */
const STATUS_WORDS =
  /^(HTTP \d{3}|internal server error|bad gateway|service unavailable|gateway time-?out)\.?$/i;

const SNAKE_CASE = /\b[a-z]+_[a-z0-9_]+\b/;
const CAMEL_CASE = /\b[a-z]+[A-Z][A-Za-z]*\b/g;
const CAMEL_NAMES = new Set(['iPhone', 'iPhones', 'iPad', 'iOS', 'eWallet', 'eWallets', 'macOS']);

/** Faults of the app's own code, and answers that a schema refused. Their texts are for developers. */
const CODE_FAULTS = new Set([
  'TypeError',
  'SyntaxError',
  'ReferenceError',
  'RangeError',
  'URIError',
  'ZodError',
]);

/** A network that failed is a `TypeError` too. */
export const isCodeFault = (error: unknown): error is Error =>
  error instanceof Error && CODE_FAULTS.has(error.name) && !isNetworkPhrase(error.message);

/** The one sentence that people read about a failure; `fallback` is the caller's own. */
export function getErrorMessage(error: unknown, fallback: string): string {
  if (error instanceof ApiError) {
    const failure = error.body?.error;
    const message = presentable(failure?.message);
    return (
      plainDetail(failure?.details) ??
      lockoutText(error) ??
      (message !== null && !isSchemaDefault(message) ? message : fallback)
    );
  }
  if (error instanceof SecureStorageClosedError) return STORAGE_CLOSED_MESSAGE;
  if (isRecord(error)) {
    const answered = presentable(failureIn(error)?.message);
    if (answered !== null) return answered;
    if (isAbort(error) || isNetworkPhrase(error.message)) return NO_CONNECTION_MESSAGE;
    if (CODE_FAULTS.has(String(error.name))) return fallback;
    return presentable(error.message) ?? fallback;
  }
  if (isNetworkPhrase(error)) return NO_CONNECTION_MESSAGE;
  return presentable(error) ?? fallback;
}

export function getErrorCode(error: unknown): string | null {
  const ownCode = isRecord(error) && !(error instanceof ApiError) ? error.code : null;
  const code = typeof ownCode === 'string' ? ownCode : failureIn(error)?.code;
  return typeof code === 'string' ? code : null;
}

export function isNotFoundError(error: unknown): boolean {
  return error instanceof ApiError && error.status === 404;
}

/** The item is not there, or not for this user: asking again changes nothing. */
export function isGoneError(error: unknown): boolean {
  return error instanceof ApiError && [403, 404, 410].includes(error.status);
}

/** The app's rule for reads: at most three attempts, and only one when the item is gone. */
export function retryUnlessGone(failureCount: number, error: unknown): boolean {
  return !isGoneError(error) && failureCount < 2;
}

/** The place that a refusal was about, when the service names one whose waiting list can be joined. */
export function getErrorLocalityId(error: unknown): string | null {
  const id = failureIn(error)?.localityId;
  return typeof id === 'string' && /^[0-9a-f-]{36}$/i.test(id) ? id : null;
}

/** What the service said of a failure, also inside an error that carries its whole answer. */
function failureIn(error: unknown): ApiEnvelope['error'] {
  if (error instanceof ApiError) return error.body?.error;
  if (!isRecord(error)) return null;
  const data = isRecord(error.response) ? error.response.data : null;
  return isRecord(data) && isRecord(data.error) ? data.error : null;
}

function presentable(value: unknown): string | null {
  const text = typeof value === 'string' ? value.trim() : '';
  return text === '' || STATUS_WORDS.test(text) ? null : text;
}

function isNetworkPhrase(value: unknown): boolean {
  return (
    typeof value === 'string' && NETWORK_PHRASES.has(value.trim().toLowerCase().replace(/\.$/, ''))
  );
}

function isAbort(error: Record<string, unknown>): boolean {
  if (error.name === 'AbortError' || error.name === 'TimeoutError') return true;
  return typeof error.message === 'string' && ABORT_PHRASES.has(error.message.trim().toLowerCase());
}

function isSchemaDefault(text: string): boolean {
  return SCHEMA_DEFAULTS.some((pattern) => pattern.test(text));
}

function hasCodeWord(text: string): boolean {
  return (
    SNAKE_CASE.test(text) || (text.match(CAMEL_CASE) ?? []).some((word) => !CAMEL_NAMES.has(word))
  );
}

function plainDetail(details: unknown): string | null {
  if (!Array.isArray(details)) return null;
  for (const detail of details as unknown[]) {
    if (!isRecord(detail)) continue;
    const text = presentable(detail.message);
    if (
      text !== null &&
      !isSchemaDefault(text) &&
      !hasCodeWord(text) &&
      !startsWithField(text, detail.field)
    ) {
      return text;
    }
  }
  return null;
}

function startsWithField(text: string, field: unknown): boolean {
  if (typeof field !== 'string') return false;
  return [field, field.split('.').at(-1) ?? '']
    .map((name) => name.trim())
    .some(
      (name) =>
        name !== '' &&
        !/^\d+$/.test(name) &&
        text.startsWith(name) &&
        !/^\w/.test(text.slice(name.length)),
    );
}

function lockoutText(error: ApiError): string | null {
  const failure = error.body?.error;
  if (error.status !== 429 || failure?.lockoutEndsAtReal !== true) return null;
  const end =
    typeof failure.lockoutEndsAt === 'string' ? Date.parse(failure.lockoutEndsAt) : Number.NaN;
  const now = Date.now();
  if (!(end > now)) return null;
  const shown = new Date(Math.ceil(end / MINUTE_MS) * MINUTE_MS);
  const time = formatTime(shown);
  const isToday = manilaDayKey(shown) === manilaDayKey(new Date(now));
  return `Too many attempts. Try again after ${isToday ? time : `${formatShortDate(shown, new Date(now))}, ${time}`}.`;
}
