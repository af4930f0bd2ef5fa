import { useRef, useState } from 'react';

import { AREA_CHECK_PROBLEMS } from '@/areas/places/area-check-words';
import { askAboutArea, type AreaAnswer, type Pin } from '@/areas/places/area-check/ask-about-area';
import { usePlaceOptions } from '@/areas/places/usePlaceOptions';
import { useIsMounted } from '@/hooks/useIsMounted';
import { readPosition, requestLocationPermission } from '@/platform/location';
import type { FoundTown } from '@/services/places/town-search.service';
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';
import { roundCoordinate, type WaitlistRole } from '@/services/places/waitlist.service';

export type AreaCheckOptions = {
  role: WaitlistRole;
  onOpen: (place: WaitlistPlace) => void;
  onComingSoon: (place: WaitlistPlace, justOutside: boolean) => void;
  /** Absent: asks about the place alone. A text: about that service there. Null: the person picked no service yet. */
  serviceSlug?: string | null;
  /** In the job request form an open place is no news: it goes on at once. */
  requestPreflight?: boolean;
};

type Result = Exclude<AreaAnswer, { kind: 'problem' | 'coming-soon' }>;
type FieldErrors = { province?: string; city?: string };

/** Indoors a phone may need long, so there is no time limit: whoever won't wait can give it up. */
async function readPin(): Promise<Pin | 'denied' | 'failed'> {
  try {
    if (!(await requestLocationPermission())) return 'denied';
    const { latitude, longitude } = await readPosition('balanced');
    return { lat: roundCoordinate(latitude), lng: roundCoordinate(longitude) };
  } catch {
    return 'failed';
  }
}

export function useAreaCheck(options: AreaCheckOptions) {
  const { role, onOpen, onComingSoon, serviceSlug, requestPreflight = false } = options;
  const [province, setProvince] = useState<string | null>(null);
  const [cityId, setCityId] = useState<string | null>(null);
  /** A town from the search counts as chosen even where the province's list lacks it. */
  const [foundTown, setFoundTown] = useState<FoundTown | null>(null);
  const [barangay, showBarangay] = useState('');
  /** What stands in the field when an answer comes, which may be more than at the question. */
  const latestBarangay = useRef('');
  const [pin, setPin] = useState<Pin | null>(null);
  const [work, setWork] = useState<'locating' | 'checking' | null>(null);
  const [problem, setProblem] = useState('');
  const [errors, setErrors] = useState<FieldErrors>({});
  const [result, setResult] = useState<Result | null>(null);
  /** Set at once: two taps may come before the buttons are drawn as off. */
  const isBusy = useRef(false);
  /** Counts the waits for a location: one that was given up has no say any more. */
  const waits = useRef(0);
  /** An answer that comes after the person left must not open a screen. */
  const isMounted = useIsMounted();

  const places = usePlaceOptions(province, role);
  const city =
    places.localities.find((locality) => locality.id === cityId) ??
    (foundTown && foundTown.id === cityId ? foundTown : null);
  const hasBarangay = role === 'customer' && !requestPreflight;

  const setBarangay = (text: string) => {
    latestBarangay.current = text;
    showBarangay(text);
  };

  const withBarangay = (place: WaitlistPlace): WaitlistPlace => {
    const text = latestBarangay.current.trim();
    return hasBarangay && text ? { ...place, barangay: text } : place;
  };

  const forgetAnswer = () => {
    setErrors({});
    setProblem('');
    setResult(null);
  };

  const check = async (checkedPin: Pin | null, town: FoundTown | null = null) => {
    if (isBusy.current) return;
    isBusy.current = true;
    setWork('checking');
    setResult(null);
    setProblem('');
    const answer = await askAboutArea({
      role,
      serviceSlug,
      locality: town ?? city,
      province: town?.province ?? province,
      pin: checkedPin,
    });
    isBusy.current = false;
    if (!isMounted()) return;
    setWork(null);
    if (answer.kind === 'problem') {
      setProblem(answer.text);
      return;
    }
    const place = withBarangay(answer.place);
    if (answer.kind === 'coming-soon') onComingSoon(place, false);
    else if (answer.kind === 'open' && requestPreflight) onOpen(place);
    else setResult({ kind: answer.kind, place });
  };

  const checkHere = async () => {
    if (isBusy.current) return;
    isBusy.current = true;
    setWork('locating');
    setProblem('');
    // The card that asks for the location stays until there is one.
    if (result?.kind !== 'needs-pin') setResult(null);
    waits.current += 1;
    const mine = waits.current;
    const read = await readPin();
    if (!isMounted() || mine !== waits.current) return;
    isBusy.current = false;
    setWork(null);
    if (read === 'denied') setProblem(AREA_CHECK_PROBLEMS.locationDenied);
    else if (read === 'failed') setProblem(AREA_CHECK_PROBLEMS.locationFailed);
    else {
      setPin(read);
      await check(read);
    }
  };

  return {
    places,
    province,
    cityId,
    barangay,
    hasBarangay,
    setBarangay,
    work,
    problem,
    errors,
    result,
    checkHere,
    stopLocating: () => {
      waits.current += 1;
      isBusy.current = false;
      setWork(null);
    },
    chooseProvince: (name: string) => {
      setProvince(name);
      setCityId(null);
      setPin(null);
      forgetAnswer();
    },
    chooseCity: (id: string) => {
      setCityId(id);
      setPin(null);
      forgetAnswer();
    },
    chooseTown: (town: FoundTown) => {
      setProvince(town.province);
      setCityId(town.id);
      setFoundTown(town);
      setPin(null);
      setBarangay('');
      forgetAnswer();
      void check(null, town);
    },
    checkChoice: () => {
      if (!province) setErrors({ province: 'Please choose your province.' });
      else if (!city) setErrors({ city: 'Please choose your city or municipality.' });
      else void check(pin);
    },
    goOn: () => {
      if (result?.kind === 'open') onOpen(result.place);
      else if (result) onComingSoon(result.place, result.kind === 'just-outside');
    },
  };
}
