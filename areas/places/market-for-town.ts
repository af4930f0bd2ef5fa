import type { ServiceArea } from '@/services/places/service-areas.service';
import type { FoundTown } from '@/services/places/town-search.service';
import { waitlistPlaceKey } from '@/services/places/waitlist-place-key';

/** The market that a town is the name or the city of. Towns of one name are told apart by their province. */
export function marketForTown(
  markets: readonly ServiceArea[],
  town: Pick<FoundTown, 'name' | 'province'>,
): ServiceArea | undefined {
  const name = waitlistPlaceKey(town.name);
  const province = waitlistPlaceKey(town.province);
  return markets.find((market) => {
    const ofMarket = waitlistPlaceKey(market.province);
    const isSameProvince = !province || !ofMarket || province === ofMarket;
    return (
      isSameProvince && [market.city, market.name].some((one) => waitlistPlaceKey(one) === name)
    );
  });
}
