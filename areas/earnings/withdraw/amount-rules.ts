import { formatPHP, parseAmountInput } from '@/utils/money';

type AmountRules = {
  minimum: number | null;
  /** Null until the balance has been read. */
  balance: number | null;
  fee: { fee: number; receives: number } | null;
};

const NOT_AN_AMOUNT = 'Enter an amount, like 1,000.00';

/** Why this amount can't be withdrawn. Nothing typed is no mistake yet. */
export function amountProblem(typed: string, { minimum, balance, fee }: AmountRules): string {
  if (!typed.trim()) return '';
  const amount = parseAmountInput(typed);
  if (amount === null) return NOT_AN_AMOUNT;
  if (minimum !== null && amount < minimum) return `The minimum is ${formatPHP(minimum)}`;
  if (balance !== null && amount > balance) return 'That is more than your balance';
  if (fee && fee.receives <= 0) {
    const cost = formatPHP(fee.fee);
    return `The transfer fee is ${cost}. Withdraw more than ${cost}`;
  }
  return amount === 0 ? NOT_AN_AMOUNT : '';
}
