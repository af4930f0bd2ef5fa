import type { ReactNode } from 'react';

import { PayoutNotice } from '@/areas/earnings/PayoutNotice';
import { underWayWords, type Withdrawing } from '@/areas/earnings/withdraw/useWithdrawal';
import { Clock } from '@/components/icons';

type UnderWayNoticeProps = { withdrawal: Withdrawing; children?: ReactNode };

/** Why there can't be another withdrawal now. */
export function UnderWayNotice({
  withdrawal: { isUnderWay, underWay },
  children,
}: UnderWayNoticeProps) {
  return isUnderWay ? (
    <PayoutNotice
      body="One withdrawal at a time."
      icon={Clock}
      testID="withdraw-open-notice"
      title={underWayWords(underWay)}
      tone="warning"
    >
      {children}
    </PayoutNotice>
  ) : null;
}
