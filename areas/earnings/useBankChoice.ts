import { railForMethod } from '@/areas/earnings/payout-methods';
import type { TypedAccount } from '@/areas/earnings/typed-account';
import { usePayoutBanks } from '@/areas/earnings/useProviderEarnings';
import type { PayoutMethod } from '@/services/payments/payout.types';

/** The banks that the chosen method reaches, and the chosen one of them; none for an e-wallet. */
export function useBankChoice({ method, bankCode }: TypedAccount<PayoutMethod | null>) {
  const rail = railForMethod(method);
  const bankList = usePayoutBanks(rail !== null);
  const banks = rail ? (bankList.data ?? []).filter(({ rails }) => rails.includes(rail)) : [];
  return {
    isBank: rail !== null,
    bankList,
    banks,
    bank: banks.find(({ code }) => code === bankCode),
  };
}

export type BankChoice = ReturnType<typeof useBankChoice>;
