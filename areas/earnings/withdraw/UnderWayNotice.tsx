import type { ReactNode } from 'react';

import { PayoutNotice } from '@/areas/earnings/PayoutNotice';
import type { Withdrawing } from '@/areas/earnings/withdraw/useWithdrawal';
import { formatPHP } from '@/utils/money';

type UnderWayNoticeProps = { withdrawal: Withdrawing; children?: ReactNode };

/** Why there can't be another withdrawal now. */
export function UnderWayNotice({
  withdrawal: { isUnderWay, underWay },
  children,
}: UnderWayNoticeProps) {
  return isUnderWay ? (
    <PayoutNotice
      body="One withdrawal at a time."
      testID="withdraw-open-notice"
      title={`${formatPHP(underWay)} withdrawal in review`}
      tone="warning"
    >
      {children}
    </PayoutNotice>
  ) : null;
}
