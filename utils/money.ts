/** "₱1,234.50" from whole centavos. Written here rather than by Intl, whose peso sign and signs vary between phones. */
export function formatPHP(centavos: number): string {
  if (!Number.isFinite(centavos)) return '';
  const whole = Math.round(Math.abs(centavos));
  const pesos = String(Math.floor(whole / 100)).replace(/\B(?=(\d{3})+$)/g, ',');
  return `${centavos < 0 && whole > 0 ? '-' : ''}₱${pesos}.${String(whole % 100).padStart(2, '0')}`;
}

/** A commission fraction as a percent with at most two decimals: 0.125 is "12.5%". */
export function formatCommissionRate(fraction: number): string {
  // toPrecision drops the noise of binary fractions before the half is rounded.
  return Number.isFinite(fraction)
    ? `${Math.round(Number((fraction * 10000).toPrecision(12))) / 100}%`
    : '';
}
