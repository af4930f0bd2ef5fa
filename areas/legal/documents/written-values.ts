/** How the legal values are written in the documents. No document turns a figure into words by itself. */
import type { TableRow } from '@/areas/legal/documents/legal-document';
import { DEFAULT_LEGAL_VALUES, type LegalValues } from '@/services/legal/legal-values.service';
import { capitalized } from '@/utils/code-words';
import { counted } from '@/utils/duration-format';

export const inHours = (hours: number): string => counted(hours, 'hour');
export const inDays = (days: number): string => counted(days, 'day');
const inPercent = (share: number) => `${share}%`;

/** The company's name with its address and registration, as far as they are set. */
export function companyIdentity({ company }: LegalValues): string {
  const registration = company.registrationNumber.trim();
  return [
    company.legalName.trim() || DEFAULT_LEGAL_VALUES.company.legalName,
    company.registeredAddress.trim(),
    registration && `registration no. ${registration}`,
  ]
    .filter(Boolean)
    .join(', ');
}

/** What comes back of the service price, by the moment of cancelling. */
export const refundTableRows = ({ refunds }: LegalValues): TableRow[] => [
  ['No Service Provider assigned yet', inPercent(100)],
  ['24 hours or more before the job time', inPercent(refunds.over24h)],
  ['2 to 24 hours before', inPercent(refunds.twoTo24h)],
  ['1 to 2 hours before', inPercent(refunds.oneTo2h)],
  ['30 minutes to 1 hour before', inPercent(refunds.thirtyMinTo1h)],
  ['Less than 30 minutes before, or after the job time', inPercent(refunds.under30min)],
  ['After the Service Provider has arrived', inPercent(refunds.providerArrived)],
  ['You were not there when the Service Provider came', inPercent(refunds.customerNoShow)],
];

/** How much a Service Provider's level counts in the order in which requests go out. */
export function tierBonusText({ tierBonus }: LegalValues): string {
  const levels = Object.entries(tierBonus)
    .filter(([, weight]) => weight > 0)
    .sort(([, one], [, other]) => other - one)
    .map(([level, weight]) => `"${levelName(level)}" level +${weight}`);
  if (levels.length === 0) return 'No level adds weight at present.';
  return `Your rating weighs at most 0.4, your distance to the job at most 0.3 and your share of accepted requests at most 0.2, and the extra weight of your level counts with a factor of 0.1: ${levels.join(', ')}. Levels not listed add nothing.`;
}

const levelName = (id: string) => capitalized(id.toLowerCase());
