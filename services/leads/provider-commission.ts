interface CommissionTerms {
  commissionRate?: number | null;
  commissionRateBasisPoints?: number | null;
}

interface CommissionEstimate {
  /** A fraction: 0.12 is 12 percent. */
  rate: number;
  amountCentavos: number;
}

const isBasisPoints = (value: unknown): value is number =>
  typeof value === 'number' && Number.isInteger(value) && value >= 0 && value <= 10000;

/** Whole basis points keep the product exact; a rate that has none is used as it is. */
function basisPointsOf({
  commissionRate,
  commissionRateBasisPoints,
}: CommissionTerms): number | null {
  if (isBasisPoints(commissionRateBasisPoints)) return commissionRateBasisPoints;
  if (typeof commissionRate !== 'number') return null;
  const points = Math.round(commissionRate * 10000);
  return isBasisPoints(points) && points / 10000 === commissionRate ? points : null;
}

/** The commission on an amount, or null while the booking's terms are unknown. */
export function estimateProviderCommission(
  amountCentavos: number,
  preview: CommissionTerms | null | undefined,
): CommissionEstimate | null {
  const points = preview ? basisPointsOf(preview) : null;
  const rate = points === null ? preview?.commissionRate : points / 10000;
  if (typeof rate !== 'number' || !Number.isFinite(rate)) return null;
  const commission = points === null ? amountCentavos * rate : (amountCentavos * points) / 10000;
  return { rate, amountCentavos: Math.round(commission) };
}
