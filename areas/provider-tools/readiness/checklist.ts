/** The rules of the readiness checklist. What stands on it, and in which order, the service decides. */
import { DEFAULT_MIN_WORK_PHOTOS } from '@/areas/provider-tools/work-photos';
import {
  AlertCircle,
  Camera,
  CheckCircle2,
  Clock,
  FileText,
  type IconComponent,
  IdCard,
  MapPin,
  ScanFace,
  Wallet,
  Wrench,
} from '@/components/icons';
import { Routes } from '@/constants/routes';
import type {
  ReadinessChecklist,
  ReadinessItem,
  WorkPhotosStatus,
} from '@/services/provider/provider-self.types';

const { PROVIDER, PROVIDER_ONBOARDING, SUPPORT } = Routes;

/** The service names the screen that mends an item. No other screen than these opens on its word. */
const READINESS_ALLOWED_ROUTES: readonly string[] = [
  PROVIDER.DOCUMENTS,
  PROVIDER.PORTFOLIO,
  PROVIDER.SERVICES,
  PROVIDER.SERVICE_AREA,
  PROVIDER.PAYOUT_SETTINGS,
  PROVIDER_ONBOARDING.ROLE_SELECT,
  PROVIDER_ONBOARDING.DOCUMENTS,
  PROVIDER_ONBOARDING.SELFIE,
  SUPPORT.CHAT,
];

/** The application admits customers only: a Service Provider hands in the same on a screen of their own. */
const OWN_SCREENS: ReadonlyMap<string, string> = new Map([
  [PROVIDER_ONBOARDING.DOCUMENTS, PROVIDER.DOCUMENTS],
  [PROVIDER_ONBOARDING.SELFIE, PROVIDER.DOCUMENTS],
]);

/** Where an item can be mended, if the app may go there. */
export const allowedRoute = ({ route }: ReadinessItem): string | null =>
  route && READINESS_ALLOWED_ROUTES.includes(route) ? (OWN_SCREENS.get(route) ?? route) : null;

/** The first thing that somebody can do about it by themselves. */
export const nextStep = ({ missing }: ReadinessChecklist): ReadinessItem | undefined =>
  missing?.find((item) => allowedRoute(item) !== null);

export const allItems = ({ missing, teamChecking, done }: ReadinessChecklist): ReadinessItem[] => [
  ...(missing ?? []),
  ...(teamChecking ?? []),
  ...(done ?? []),
];

type PhotoCounts = { photoCount: number; minRequired: number };

/** How many work photos there are, and have to be. While the count isn't known, the words of the checklist tell it. */
export function deriveWorkPhotoCounts(
  status: WorkPhotosStatus | undefined,
  checklist: ReadinessChecklist,
): PhotoCounts {
  const atLeast = (minimum: unknown) =>
    Number(minimum) > 0 ? Number(minimum) : DEFAULT_MIN_WORK_PHOTOS;
  if (status)
    return {
      photoCount: Math.max(0, status.photoCount),
      minRequired: atLeast(status.minRequired),
    };

  const item = allItems(checklist).find(({ key }) => key === 'work_photos');
  const detail = item?.detail ?? '';
  const ofAll = /(\d+)\s+of\s+(\d+)/i.exec(detail);
  if (ofAll) return { photoCount: Number(ofAll[1]), minRequired: atLeast(ofAll[2]) };
  const counted = /(\d+)\s+work\s+photo/i.exec(detail);
  return {
    photoCount: item?.status === 'done' ? atLeast(counted?.[1]) : 0,
    minRequired: DEFAULT_MIN_WORK_PHOTOS,
  };
}

const ICONS: ReadonlyMap<string, IconComponent> = new Map([
  ['government_id', IdCard],
  ['selfie', ScanFace],
  ['clearance', FileText],
  ['work_photos', Camera],
  ['services', Wrench],
  ['location', MapPin],
  ['payout_account', Wallet],
]);

export function iconForItem({ status, key }: ReadinessItem): IconComponent {
  if (status === 'done') return CheckCircle2;
  if (status === 'team_checking') return Clock;
  return ICONS.get(key) ?? AlertCircle;
}
