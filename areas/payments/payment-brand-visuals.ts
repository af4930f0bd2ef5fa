import { entryOf } from '@/utils/code-words';

export interface PhBankVisual {
  readonly code: string;
  readonly logoKey: string;
  readonly shortName: string;
  readonly monogram: string;
  readonly primaryColor: string;
  readonly accentColor: string;
  readonly textColor: string;
  readonly shape: 'rounded' | 'shield' | 'circle' | 'diamond';
}

const bank = (
  code: string,
  shortName: string,
  monogram: string,
  primaryColor: string,
  accentColor: string,
  textColor: string,
  shape: PhBankVisual['shape'],
): PhBankVisual =>
  Object.freeze({
    code,
    logoKey: code.toLowerCase(),
    shortName,
    monogram,
    primaryColor,
    accentColor,
    textColor,
    shape,
  });

// prettier-ignore
const BANKS = [
  bank('AUB', 'AUB', 'AUB', '#D71920', '#FDE047', '#FFFFFF', 'rounded'),
  bank('BANKCOM', 'BankCom', 'BC', '#B91C1C', '#FBBF24', '#FFFFFF', 'shield'),
  bank('BDO', 'BDO', 'BDO', '#0033A0', '#FFCD00', '#FFFFFF', 'rounded'),
  bank('BPI', 'BPI', 'BPI', '#9E1B32', '#D4AF37', '#FFFFFF', 'shield'),
  bank('CHINABANK', 'Chinabank', 'CB', '#C8102E', '#F59E0B', '#FFFFFF', 'circle'),
  bank('DBP', 'DBP', 'DBP', '#005A32', '#FCD116', '#FFFFFF', 'shield'),
  bank('EASTWEST', 'EastWest', 'EW', '#5E2750', '#FF6B00', '#FFFFFF', 'diamond'),
  bank('GOTYME', 'GoTyme', 'GT', '#0F172A', '#00E5D4', '#00E5D4', 'circle'),
  bank('LANDBANK', 'Landbank', 'LBP', '#007A33', '#FDB913', '#FFFFFF', 'shield'),
  bank('MAYA_BANK', 'Maya Bank', 'MY', '#111827', '#01B463', '#01B463', 'rounded'),
  bank('MAYBANK', 'Maybank', 'MB', '#FFCC00', '#111827', '#111827', 'rounded'),
  bank('METROBANK', 'Metrobank', 'MBT', '#0038A8', '#38BDF8', '#FFFFFF', 'rounded'),
  bank('PBCOM', 'PBCOM', 'PBC', '#1E3A8A', '#EF4444', '#FFFFFF', 'rounded'),
  bank('PNB', 'PNB', 'PNB', '#00205B', '#D4AF37', '#FFFFFF', 'shield'),
  bank('PSBANK', 'PSBank', 'PSB', '#00529B', '#FF6600', '#FFFFFF', 'rounded'),
  bank('PVB', 'PVB', 'PVB', '#14532D', '#EAB308', '#FFFFFF', 'shield'),
  bank('RCBC', 'RCBC', 'RC', '#003399', '#00AEEF', '#FFFFFF', 'diamond'),
  bank('SECURITY_BANK', 'Security Bank', 'SB', '#004B87', '#00A651', '#FFFFFF', 'shield'),
  bank('STERLING', 'Sterling Bank', 'SBA', '#1D4ED8', '#93C5FD', '#FFFFFF', 'rounded'),
  bank('TONIK', 'Tonik', 'TNK', '#6D28D9', '#F472B6', '#FFFFFF', 'circle'),
  bank('UNIONBANK', 'UnionBank', 'UB', '#FF6A00', '#1F2937', '#FFFFFF', 'rounded'),
];

const UNKNOWN_BANK = bank('BANK', 'Bank', 'BNK', '#475569', '#CBD5E1', '#FFFFFF', 'rounded');

const PH_BANK_VISUALS: Readonly<Record<string, PhBankVisual>> = Object.freeze(
  Object.fromEntries(BANKS.map((visual) => [visual.code, visual])),
);

/** By a bank's code or its logo key. */
export function resolveBankVisual(code: unknown): PhBankVisual {
  const key = typeof code === 'string' ? code.trim().toUpperCase() : '';
  return entryOf(PH_BANK_VISUALS, key) ?? UNKNOWN_BANK;
}
