import { isRecord } from '@/utils/records';

/** One word for everything that says nothing, and answers in one order. */
function plain(value: unknown): unknown {
  if (isRecord(value)) return plain(Object.entries(value).sort().join('\n'));
  if (typeof value === 'string') return value.trim() || null;
  return typeof value === 'number' ? Number(value.toFixed(5)) : value || null;
}

/**
 * Whether the service holds what was sent. It may take the blanks off a text, leave out what is empty, and keep a pin with
 * fewer digits: five tell a metre.
 */
export const isSameValue = (held: unknown, sent: unknown): boolean => plain(held) === plain(sent);
