import { create } from 'zustand';

/** A place that isn't open yet, as a screen hands it to the waiting-list screens. */
export interface WaitlistPlace {
  localityId?: string;
  /** The province and the town may be empty texts. */
  province: string;
  cityMunicipality: string;
  barangay?: string;
  /** The pin, rounded to two decimals. */
  lat?: number;
  lng?: number;
  serviceCategoryIds?: string[];
  serviceSlug?: string;
  /** Why it isn't open: "service_closed", "no_providers_yet", "outside_coverage" or a word of the service's own. */
  reason?: string;
  areaId?: string;
  areaName?: string;
}

interface WaitlistFlow {
  place?: WaitlistPlace;
  /** The place lies just outside an open area. */
  justOutside: boolean;
  reason?: string;
  /** The open place that the website area check found last. */
  openArea?: WaitlistPlace;
  setComingSoon: (place: WaitlistPlace, justOutside?: boolean, reason?: string) => void;
  setOpenArea: (place: WaitlistPlace) => void;
  clear: () => void;
}

const EMPTY = { place: undefined, justOutside: false, reason: undefined, openArea: undefined };

export const useWaitlistFlow = create<WaitlistFlow>()((set) => ({
  ...EMPTY,
  setComingSoon: (place, justOutside = false, reason) =>
    set({ ...EMPTY, place, justOutside, reason: reason ?? place.reason }),
  setOpenArea: (openArea) => set({ ...EMPTY, openArea }),
  clear: () => set(EMPTY),
}));
