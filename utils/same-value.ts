import { isRecord } from '@/utils/records';

/** One word for everything that says nothing, and answers in one order. */
function plain(value: unknown): unknown {
  if (isRecord(value)) return plain(Object.entries(value).sort().join('\n'));
  if (typeof value === 'string') return value.trim() || null;
  return typeof value === 'number' ? value : value || null;
}

/** In the degrees of a pin. */
const METRE = 0.00001;

/**
 * Whether the service holds what was sent. It may take the blanks off a text, leave out what is empty, and keep a pin with
 * fewer digits. Those aren't rounded here as well: two that lie close together could come out apart.
 */
export const isSameValue = (held: unknown, sent: unknown): boolean =>
  typeof held === 'number' && typeof sent === 'number'
    ? Math.abs(held - sent) < METRE
    : plain(held) === plain(sent);
