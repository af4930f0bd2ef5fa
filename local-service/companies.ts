import type {
  BusinessAccount,
  BusinessAdjustment,
  BusinessContract,
  BusinessMember,
  BusinessPaymentEntry,
  BusinessStatement,
  BusinessStatementLine,
  BusinessTerms,
} from '@/services/business/business.types';

import { SEEDED_ACCOUNTS } from './accounts';
import { idOf } from './ids';
import { manilaDay, manilaDayOf, manilaTime } from './manila';
import { notFound } from './routes';
import type { Account, World } from './world';

export interface CompanyRecord extends Omit<BusinessAccount, 'viewerPermissions'> {
  /** By the account of each member who uses the app. */
  viewers: Record<string, NonNullable<BusinessAccount['viewerPermissions']>>;
  members: BusinessMember[];
  terms: BusinessTerms | null;
  contracts: BusinessContract[];
  statements: BusinessStatement[];
}

export const companiesOf = (world: World, { id }: Account): CompanyRecord[] =>
  world.companies.filter(({ viewers }) => viewers[id]);

/** What somebody in the team may read of a company: for the others it isn't there. */
export function companyOf(
  world: World,
  account: Account,
  id: string | undefined,
  what: 'team' | 'money' = 'team',
): CompanyRecord {
  const company = companiesOf(world, account).find((one) => one.id === id);
  const mayRead = what === 'team' || company?.viewers[account.id]?.canViewFinancials;
  if (!company || !mayRead) throw notFound('Company');
  return company;
}

type Ledger = BusinessStatement['ledger'];

/** Adds up a statement as the books have it. */
function statement(
  number: number,
  settlementState: BusinessStatement['settlementState'],
  items: BusinessStatementLine[],
  ledger: Partial<Ledger> = {},
  status = 'sent',
): BusinessStatement {
  const { adjustments = [], payments = [] } = ledger;
  const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0);
  const totalAmount = sum(items.map(({ amount }) => amount));
  const adjustedTotal =
    totalAmount +
    sum(adjustments.map((one) => (one.adjustmentType === 'debit' ? one.amount : -one.amount)));
  const paymentTotal = sum(
    payments.map((one) => (one.entryType === 'payment' ? one.amount : -one.amount)),
  );
  const invoiceNumber = `CS-${manilaDay().slice(0, 4)}-${String(number).padStart(4, '0')}`;
  return {
    id: idOf('statement', String(number)),
    invoiceNumber,
    status,
    settlementState,
    billingPeriodStart: manilaDay(-30 * (8 - number)),
    billingPeriodEnd: manilaDay(-30 * (7 - number) - 1),
    dueDate: manilaDay(-30 * (7 - number) + 14),
    currency: 'PHP',
    totalAmount,
    balance: { balanceDue: adjustedTotal - paymentTotal, adjustedTotal, paymentTotal },
    items,
    ledger: { adjustments, payments },
  };
}

/** Three companies of the seeded customer: one with all its books, one without a look at them, and one just begun. */
export function seedCompanies(world: World): CompanyRecord[] {
  const { id, firstName, lastName, email } = SEEDED_ACCOUNTS.customer;
  const owner: BusinessMember = {
    ...{ id: idOf('member', 'owner'), firstName, lastName, email, role: 'owner' },
    ...{ canBook: true, canApprove: true, canViewInvoices: true },
  };
  const clerk: BusinessMember = {
    ...{ id: idOf('member', 'clerk'), email: 'front-desk@ramos-catering.example' },
    ...{ role: 'booking_clerk', canBook: true },
  };
  const guest: BusinessMember = { id: idOf('member', 'guest'), role: 'viewer' };
  const cleanings = [...world.bookings.values()].filter(
    ({ customerId, status }) => customerId === id && status === 'paid_out',
  );

  // The company's work: what the customer had done before, at a discount.
  const lines = cleanings.map((booking): BusinessStatementLine => {
    const unitPrice = booking.totalAmount ?? 0;
    const discountAmount = Math.round(unitPrice * 0.05);
    return {
      id: idOf('statement line', booking.id),
      description: booking.serviceName ?? '',
      serviceDate: manilaDayOf(booking.scheduledAt ?? booking.createdAt),
      quantity: 1,
      unitPrice,
      discountAmount,
      amount: unitPrice - discountAmount,
      bookingId: booking.id,
    };
  });
  const supplies: BusinessStatementLine = {
    ...{ id: idOf('statement line', 'supplies'), description: 'Cleaning supplies for the kitchen' },
    ...{ quantity: 4, unitPrice: 35_000, discountAmount: 0, amount: 140_000 },
  };
  const paid = (
    key: string,
    amount: number,
    entryType: BusinessPaymentEntry['entryType'] = 'payment',
  ) => ({
    ...{ id: idOf('payment entry', key), entryType, method: 'bank_transfer', amount },
    ...{ externalReference: `BDO-${key}`, effectiveAt: manilaTime(manilaDay(-6), 14) },
  });
  const adjusted = (adjustmentType: BusinessAdjustment['adjustmentType'], amount: number) => ({
    id: idOf('adjustment', adjustmentType),
    adjustmentType,
    amount,
    createdAt: manilaTime(manilaDay(-10), 11),
  });
  const contract = (key: string, more: Partial<BusinessContract>): BusinessContract => ({
    id: idOf('contract', key),
    contractType: 'cleaning',
    status: 'active',
    agreedRate: 68_000,
    ...more,
  });

  const city = { city: 'Cebu City', province: 'Cebu' };
  return [
    {
      ...{ id: idOf('business', 'catering'), companyName: 'Ramos Catering Services', ...city },
      ...{ status: 'active', businessType: 'sole_proprietorship' },
      viewers: { [id]: { role: 'owner', canViewFinancials: true } },
      members: [owner, clerk, guest],
      terms: {
        ...{ version: 3, paymentTerms: 'net_30', volumeDiscountRate: 5 },
        monthlyCreditLimit: 5_000_000,
      },
      contracts: [
        contract('kitchen', {
          ...{ frequency: 'bi_weekly', startDate: manilaDay(-120), endDate: manilaDay(245) },
          providerId: cleanings[0]?.providerId,
        }),
        contract('aircon', { contractType: 'aircon_maintenance', status: 'draft' }),
      ],
      statements: [
        statement(7, 'sent', lines.slice(0, 2).concat(supplies), {
          adjustments: [adjusted('debit', 12_000), adjusted('credit', 30_000)],
          payments: [paid('88121', 100_000), paid('88122', 20_000, 'reversal')],
        }),
        statement(6, 'credit_due', lines.slice(2, 3), {
          payments: [paid('87004', 300_000)],
        }),
        statement(5, 'overdue', lines.slice(3)),
        statement(4, 'settled', [supplies], {
          payments: [paid('86110', 140_000)],
        }),
        statement(3, 'legacy_unreviewed', [supplies], {}, 'paid'),
        statement(2, 'void', []),
      ],
    },
    {
      ...{ id: idOf('business', 'homeowners'), companyName: 'Sampaguita Residences Homeowners' },
      ...{ ...city, status: 'suspended', businessType: 'association' },
      viewers: { [id]: { role: 'requester', canViewFinancials: false } },
      ...{ members: [{ ...owner, role: 'requester', canApprove: false, canViewInvoices: false }] },
      ...{ terms: null, contracts: [], statements: [] },
    },
    {
      ...{ id: idOf('business', 'bakery'), companyName: 'Liza’s Bakery', ...city },
      ...{ status: 'pending', businessType: 'sole_proprietorship' },
      viewers: { [id]: { role: 'owner', canViewFinancials: true } },
      ...{ members: [owner], terms: null, contracts: [], statements: [] },
    },
  ];
}
