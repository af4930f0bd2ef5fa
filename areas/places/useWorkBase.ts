import { useEffect, useRef, useState } from 'react';

import { workBaseOfPhone, workBaseOfText } from '@/areas/places/work-base';
import type { MapPoint } from '@/platform/map.types';

/** The spot that somebody works from, while they choose it: the phone's position, a tap on the map or a pasted pin. */
export function useWorkBase(first: () => MapPoint | null) {
  const [pin, setPin] = useState(first);
  const [isLocating, setIsLocating] = useState(false);
  const [locationProblem, setLocationProblem] = useState('');
  const [pasted, setPasted] = useState('');
  const [pasteProblem, setPasteProblem] = useState('');

  /** The one look for the phone's position that may still set the pin. */
  const lookup = useRef<object | null>(null);
  useEffect(
    () => () => {
      lookup.current = null;
    },
    [],
  );

  /** What the person has just chosen counts more than a position that is still on its way. */
  const changePin = (point: MapPoint | null) => {
    lookup.current = null;
    setIsLocating(false);
    setLocationProblem('');
    setPasteProblem('');
    setPin(point && { latitude: point.latitude, longitude: point.longitude });
  };

  const locate = async () => {
    if (lookup.current) return;
    const mine = {};
    lookup.current = mine;
    setIsLocating(true);
    setLocationProblem('');
    const found = await workBaseOfPhone();
    if (lookup.current !== mine) return;
    lookup.current = null;
    setIsLocating(false);
    if (typeof found === 'string') setLocationProblem(found);
    else setPin(found);
  };

  const confirmPasted = () => {
    const found = workBaseOfText(pasted);
    if (typeof found === 'string') {
      setPasteProblem(found);
    } else {
      changePin(found);
      setPasted('');
    }
  };

  return {
    pin,
    changePin,
    isLocating,
    locate,
    locationProblem,
    pasted,
    paste: (text: string) => {
      setPasted(text);
      setPasteProblem('');
    },
    pasteProblem,
    forgetPasteProblem: () => setPasteProblem(''),
    confirmPasted,
  };
}

export type WorkBaseChoice = ReturnType<typeof useWorkBase>;
