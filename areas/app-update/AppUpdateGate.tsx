import { useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';

import {
  decideUpdate,
  fetchAndroidRelease,
  installedVersion,
  isUpdatableApp,
  snoozedUntil,
  snoozeRelease,
} from '@/areas/app-update/android-release.service';
import { useApkUpdater, usePendingUpdateResult } from '@/areas/app-update/apk-updater.service';
import { OfferCard, Said, type UpdateOffer } from '@/areas/app-update/OfferCard';
import { UpdateCard } from '@/areas/app-update/UpdateCard';
import { Button } from '@/components/Button';
import { DAY_MS, MINUTE_MS } from '@/utils/manila-clock';

const CHECK_GAP_MS = 30 * MINUTE_MS;
const SNOOZE_MS = DAY_MS;

/** Keeps an installed Android build up to date; anywhere else there is nothing to update. */
export function AppUpdateGate() {
  return isUpdatableApp() ? <UpdateOffers /> : null;
}

function UpdateOffers() {
  const { offer, dismissOffer } = useUpdateOffer();
  const updater = useApkUpdater(offer?.release ?? null);
  const { updatedTo, dismiss } = usePendingUpdateResult(true);

  if (updatedTo !== null) {
    return (
      <UpdateCard
        onBack={dismiss}
        body={
          <Said title={`Updated to version ${updatedTo}`}>
            The update is installed. Your account and data stay on this phone.
          </Said>
        }
        actions={<Button title="OK" onPress={dismiss} />}
      />
    );
  }
  return offer ? <OfferCard offer={offer} updater={updater} onLater={dismissOffer} /> : null;
}

/** Looks for a newer package at the start and whenever the app comes back to the front. */
function useUpdateOffer(): { offer: UpdateOffer | null; dismissOffer: () => void } {
  const [offer, setOffer] = useState<UpdateOffer | null>(null);
  const lastCheckAt = useRef(0);
  const isChecking = useRef(false);

  useEffect(() => {
    const check = async () => {
      const now = Date.now();
      if (isChecking.current || now - lastCheckAt.current < CHECK_GAP_MS) return;
      isChecking.current = true;
      lastCheckAt.current = now;
      try {
        const decision = decideUpdate(installedVersion(), await fetchAndroidRelease());
        if (decision.kind === 'none') setOffer(null);
        else if (decision.required || snoozedUntil(decision.release) <= Date.now())
          setOffer(decision);
      } catch {
        // Not worth a word; the next return to the app looks again.
        lastCheckAt.current = 0;
      }
      isChecking.current = false;
    };
    void check();
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') void check();
    });
    return () => subscription.remove();
  }, []);

  const dismissOffer = () => {
    if (offer) snoozeRelease(offer.release, Date.now() + SNOOZE_MS);
    setOffer(null);
  };
  return { offer, dismissOffer };
}
