/** What the service-area screen says about areas, and about what a request still lacks. */
import { outsideMarketMessage } from '@/areas/places/outside-market';
import type { MapPoint } from '@/platform/map.types';
import type {
  ProviderServiceAreaState,
  ServiceArea,
} from '@/services/places/service-areas.service';

export const SHORTEST_REASON = 10;
export const LONGEST_REASON = 500;

export const isRecruiting = ({ status }: ServiceArea): boolean => status === 'recruiting';

/** Where an area is; a city isn't named twice. */
export const areaPlace = ({ name, city, province }: ServiceArea): string =>
  name === city ? province : [city, province].filter(Boolean).join(', ');

export const withKm = (km?: number | null): string => (km ? `${km} km` : '');
export const onOneLine = (...parts: (string | null | undefined)[]): string =>
  parts.filter(Boolean).join(' · ');

type AreaChange = NonNullable<ProviderServiceAreaState['latestChange']>;

export const requestedArea = (change: AreaChange): string =>
  onOneLine(
    change.requestedAreaName || change.requestedCity || 'New area',
    withKm(change.requestedRadiusKm),
  );

type Draft = {
  market: ServiceArea | undefined;
  pin: MapPoint | null;
  isOutside: boolean;
  reason: string;
  isLocating: boolean;
};

type Lack = { text: string; isWrong?: boolean };

/** What keeps a request from being sent, the first thing to do first; null when it is complete. */
export function whatIsMissing({ market, pin, isOutside, reason, isLocating }: Draft): Lack | null {
  if (isLocating) return { text: 'Getting your location…' };
  if (market && isRecruiting(market)) {
    return {
      text: 'This market is recruiting before launch - use Opt in / Join waitlist below',
    };
  }
  if (!pin) return { text: 'Tap Use my location first' };
  if (!market) return { text: 'Pick a market' };
  if (isOutside) return { text: outsideMarketMessage(market.name), isWrong: true };
  return reason.trim().length < SHORTEST_REASON
    ? { text: `Add a reason of at least ${SHORTEST_REASON} characters` }
    : null;
}
