/** What a tip may be. Amounts are whole centavos, but for the presets in whole pesos. All pure functions. */
import { DAY_MS, instantOf } from '@/utils/manila-clock';

export const TIP_PERCENTAGES = [10, 15, 20] as const;
const DEFAULT_TIP_PRESETS_PHP: readonly number[] = [50, 100, 200, 500];

const MOST_PRESETS = 6;
const HIGHEST_PRESET_PHP = 50_000;

export interface TipChoiceBounds {
  servicePrice: number;
  walletBalance: number;
  minCents: number;
  maxCents: number;
}

function listIn(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  try {
    return JSON.parse(value);
  } catch {
    return null;
  }
}

/** The amounts to offer, from a setting of the service that may be a list or its JSON text. */
export function resolveTipPresetsPhp(value: unknown): number[] {
  const given = listIn(value);
  const amounts = Array.isArray(given) ? given.filter(isPreset) : [];
  return amounts.length > 0
    ? [...new Set(amounts)].slice(0, MOST_PRESETS)
    : [...DEFAULT_TIP_PRESETS_PHP];
}

const isPreset = (amount: unknown): amount is number =>
  Number.isInteger(amount) && Number(amount) >= 1 && Number(amount) <= HIGHEST_PRESET_PHP;

/** "₱1,250.5" and "PHP 100" as centavos; 0 for what is no amount. What is less than a centavo is dropped. */
export function parseTipInputToCentavos(text: string): number {
  const typed = text.replace(/[,\s₱]/g, '').replace(/^php/i, '');
  const [, pesos = '', decimals = ''] = /^(\d*)(?:\.(\d*))?$/.exec(typed) ?? [];
  return Number(pesos) * 100 + Number(decimals.slice(0, 2).padEnd(2, '0'));
}

/** Without a time or a number of days the window never closes. */
export function isTipWindowExpired(
  completedAt: string | null | undefined,
  windowDays: unknown,
  now: number = Date.now(),
): boolean {
  const doneAt = instantOf(completedAt);
  const hasEnd = typeof windowDays === 'number' && Number.isFinite(windowDays) && windowDays > 0;
  return hasEnd && doneAt !== null && now - doneAt > windowDays * DAY_MS;
}

export const tipCentavos = (servicePrice: number, percentage: number | null): number =>
  Math.round((servicePrice * (percentage ?? 0)) / 100);

/** A tip is never more than the service cost. */
export function tipChoiceAllowed(
  { servicePrice, walletBalance, minCents, maxCents }: TipChoiceBounds,
  percentage: number,
): boolean {
  const tip = tipCentavos(servicePrice, percentage);
  return tip >= Math.max(1, minCents) && tip <= Math.min(servicePrice, maxCents, walletBalance);
}
