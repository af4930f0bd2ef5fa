import {
  CardMark,
  GcashMark,
  InstaPayMark,
  MayaMark,
  PesonetMark,
  QrPhMark,
  WalletMark,
  type PaymentMark,
} from '@/components/icons/payment-marks';

interface PaymentBrandMeta {
  readonly key: string;
  readonly label: string;
  /** For what is paid on a page outside the app: the name under which it is offered, as far as the service takes it. */
  readonly externalLabel?: string;
  readonly mark: PaymentMark;
  readonly primaryColor: string;
  readonly secondaryColor: string;
  readonly textColor: string;
}

/** Every way in which customers pay and Service Providers are paid, in the order in which they are shown. */
// prettier-ignore
const METHODS = [
  { key: 'wallet', label: 'Dalvenora Wallet', mark: WalletMark, primaryColor: '#003D9B', secondaryColor: '#EBF2FF', textColor: '#FFFFFF' },
  { key: 'card', label: 'Card', externalLabel: 'Credit or debit card', mark: CardMark, primaryColor: '#1E293B', secondaryColor: '#EB001B', textColor: '#F79E1B' },
  { key: 'gcash', label: 'GCash', externalLabel: 'GCash', mark: GcashMark, primaryColor: '#007DFE', secondaryColor: '#E5F2FF', textColor: '#FFFFFF' },
  { key: 'maya', label: 'Maya', externalLabel: 'Maya', mark: MayaMark, primaryColor: '#111827', secondaryColor: '#01B463', textColor: '#FFFFFF' },
  { key: 'qrph', label: 'QR Ph', externalLabel: 'QR Ph', mark: QrPhMark, primaryColor: '#0038A8', secondaryColor: '#CE1126', textColor: '#FCD116' },
  { key: 'instapay', label: 'InstaPay', mark: InstaPayMark, primaryColor: '#0052A5', secondaryColor: '#F26522', textColor: '#FFFFFF' },
  { key: 'pesonet', label: 'PESONet', mark: PesonetMark, primaryColor: '#0B2D6B', secondaryColor: '#E6B800', textColor: '#FFFFFF' },
] as const satisfies readonly PaymentBrandMeta[];

type Method = (typeof METHODS)[number];
type ExternalMethod = Extract<Method, { externalLabel: string }>;

export type PaymentBrand = Method['key'];
export type ExternalPaymentMethod = ExternalMethod['key'];
export type PaymentMethod = 'wallet' | ExternalPaymentMethod;

const EXTERNAL = METHODS.filter((method): method is ExternalMethod => 'externalLabel' in method);

const table = <Key extends string, Value>(rows: readonly (readonly [Key, Value])[]) =>
  Object.freeze(Object.fromEntries(rows)) as Readonly<Record<Key, Value>>;

export const PAYMENT_BRAND_META = table<PaymentBrand, PaymentBrandMeta>(
  METHODS.map((method) => [method.key, Object.freeze(method)]),
);

export const EXTERNAL_PAYMENT_METHODS = EXTERNAL.map(({ key }) => key);

export const EXTERNAL_METHOD_LABELS = table<ExternalPaymentMethod, string>(
  EXTERNAL.map(({ key, externalLabel }) => [key, externalLabel]),
);

/** What something was paid with, by the name that its receipt gives it. */
export const RECEIPT_METHOD_LABELS: ReadonlyMap<string, string> = new Map([
  ['wallet', 'Dalvenora wallet'],
  ...EXTERNAL.map(({ key, label }) => [key, label] as const),
]);
