import { AREA_CHECK_PROBLEMS } from '@/areas/places/area-check-words';
import { getErrorMessage } from '@/services/http/error-message';
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';
import { placeOfTown } from '@/services/places/waitlist-place';
import {
  lookupCoverage,
  previewCoverage,
  type CoveragePreview,
  type WaitlistRole,
} from '@/services/places/waitlist.service';
import { selectAreaContinuation } from '@/utils/public-slug-rules';

export interface Pin {
  lat: number;
  lng: number;
}

interface AreaQuestion {
  role: WaitlistRole;
  locality: { id: string; name: string } | null;
  province: string | null;
  pin: Pin | null;
  /** Undefined: only the place is asked about. Null: the person came for a service but has picked none. */
  serviceSlug?: string | null;
}

export type AreaAnswer =
  | { kind: 'open' | 'just-outside' | 'needs-pin'; place: WaitlistPlace }
  | { kind: 'coming-soon'; place: WaitlistPlace }
  | { kind: 'problem'; text: string };

/** Whether the service is open in a place. A failure is an answer too: it comes with words for the person. */
export async function askAboutArea(question: AreaQuestion): Promise<AreaAnswer> {
  try {
    return (await askAboutService(question)) ?? (await askAboutPlace(question));
  } catch (error) {
    return { kind: 'problem', text: getErrorMessage(error, AREA_CHECK_PROBLEMS.failed) };
  }
}

const placeOf = ({ locality, province, pin }: AreaQuestion): WaitlistPlace => ({
  ...(locality ? { localityId: locality.id } : {}),
  province: province ?? '',
  cityMunicipality: locality?.name ?? '',
  ...pin,
});

/** Null where that question can't be asked, or where its answer leaves the place itself open. */
async function askAboutService(question: AreaQuestion): Promise<AreaAnswer | null> {
  const { role, locality, serviceSlug } = question;
  if (serviceSlug === undefined || !locality) return null;
  const entry = { role, localityId: locality.id, serviceSlug };
  const preview = await previewCoverage(entry);
  const verdict = selectAreaContinuation(entry, preview);
  const place = placeOf(question);
  if (verdict.next === 'continue') {
    return {
      kind: 'open',
      place: {
        ...place,
        ...(verdict.areaId ? { areaId: verdict.areaId } : {}),
        ...(preview.areaName ? { areaName: preview.areaName } : {}),
      },
    };
  }
  if (verdict.next === 'waitlist') return { kind: 'coming-soon', place };
  if (preview.areaStatus === 'unconfirmed' && preview.place) return null;
  return { kind: 'problem', text: reviewProblem(preview, serviceSlug) };
}

function reviewProblem(preview: CoveragePreview, serviceSlug: string | null): string {
  const { next, areaStatus, serviceStatus } = preview;
  if (serviceStatus === 'unavailable') return AREA_CHECK_PROBLEMS.serviceUnavailable;
  if (next === 'browse' && areaStatus === 'coming_soon') return AREA_CHECK_PROBLEMS.listClosed;
  return serviceSlug ? AREA_CHECK_PROBLEMS.unconfirmed : AREA_CHECK_PROBLEMS.unknownPlace;
}

async function askAboutPlace(question: AreaQuestion): Promise<AreaAnswer> {
  const { role, locality, province, pin } = question;
  const answer = await lookupCoverage({
    role,
    localityId: locality?.id,
    province,
    cityMunicipality: locality?.name,
    ...pin,
  });
  const known = answer.place;
  const place: WaitlistPlace = {
    ...placeOf(question),
    ...(known && placeOfTown(known)),
  };
  if (answer.open) {
    const { areaName, areaId } = answer;
    return {
      kind: 'open',
      place: { ...place, ...(areaName ? { areaName } : {}), ...(areaId ? { areaId } : {}) },
    };
  }
  if (answer.justOutside) return { kind: 'just-outside', place };
  // Asked once more for a pin that it has, the service won't decide any better.
  return answer.askForPin && !pin ? { kind: 'needs-pin', place } : { kind: 'coming-soon', place };
}
