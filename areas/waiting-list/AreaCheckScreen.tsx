import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useState } from 'react';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import { AreaCheckStep } from '@/areas/places/AreaCheckStep';
import { useOpenWaitingList } from '@/areas/places/useOpenWaitingList';
import { WaitlistRoutes } from '@/areas/places/waitlist-routes';
import { CheckedPlace } from '@/areas/waiting-list/CheckedPlace';
import { useContinueWith } from '@/areas/waiting-list/useContinueWith';
import { useWebsitePreview } from '@/areas/waiting-list/useWebsitePreview';
import { Button } from '@/components/Button';
import { Routes } from '@/constants/routes';
import { useBackButton } from '@/hooks/useBackButton';
import { useWaitlistFlow, type WaitlistPlace } from '@/services/places/waitlist-flow.store';
import {
  clearWebsiteEntry,
  saveWebsiteEntry,
  websiteEntry,
} from '@/services/places/website-entry.service';
import { parseWebsiteEntry, type WebsiteSelection } from '@/utils/public-slug-rules';
import { safeBack } from '@/utils/safe-back';

/** The link names the role and the service; the town comes from what was stored for the same choice. */
function firstSelection(role: unknown, service: unknown): WebsiteSelection {
  const asked = parseWebsiteEntry(role, service, '');
  const entry = websiteEntry('area') ?? websiteEntry('sign-in');
  const isSame = entry?.role === asked.role && entry.serviceSlug === asked.serviceSlug;
  return isSame ? { ...asked, localityId: entry.localityId } : asked;
}

/** Where a visitor of the public website goes on in the app. */
export function AreaCheckScreen() {
  const { role, service } = useLocalSearchParams();
  // A second link, opened while the screen is there, is another choice.
  return <AreaCheck key={`${role} ${service}`} role={role} service={service} />;
}

function AreaCheck({ role: askedRole, service }: { role: unknown; service: unknown }) {
  const router = useRouter();
  const [selection, setSelection] = useState(() => firstSelection(askedRole, service));
  const [choosesOther, setChoosesOther] = useState(false);
  const { role, serviceSlug } = selection;
  const isProvider = role === 'provider';
  const openWaitingList = useOpenWaitingList(role);
  const isFromWebsite = selection.localityId !== null || serviceSlug !== null;
  const localityId = choosesOther ? null : selection.localityId;
  const preview = useWebsitePreview(selection, localityId);
  const { isSignedIn, continueWith } = useContinueWith(isFromWebsite);

  useEffect(() => {
    if (selection.localityId) saveWebsiteEntry(selection, 'area');
  }, [selection]);

  const goBack = () => {
    clearWebsiteEntry();
    safeBack(router, Routes.ROOT);
  };
  useBackButton(goBack);

  const joinWaitingList = (place: WaitlistPlace, justOutside = false, reason?: string) => {
    if (isFromWebsite && place.localityId) {
      saveWebsiteEntry({ ...selection, localityId: place.localityId }, 'waitlist');
    }
    openWaitingList(serviceSlug ? { ...place, serviceSlug } : place, justOutside, reason);
  };

  const takeOpenPlace = (place: WaitlistPlace) => {
    useWaitlistFlow.getState().setOpenArea(place);
    const next = { ...selection, localityId: place.localityId ?? null };
    if (!isProvider && !isSignedIn && next.serviceSlug && next.localityId) {
      // They describe the job first, and sign in after.
      setSelection(next);
      setChoosesOther(false);
    } else {
      continueWith(next, place.areaId ?? null);
    }
  };

  return (
    <AuthScreen
      appearance="original-blue"
      title={isProvider ? 'Where do you work?' : 'Where do you need services?'}
      subtitle="We'll check if Dalvenora is open there."
      audience={isProvider ? 'service_provider' : 'customer'}
      onBack={goBack}
      testID="waitlist-area-check"
    >
      {localityId ? (
        <>
          <CheckedPlace
            selection={selection}
            preview={preview}
            isSignedIn={isSignedIn}
            onContinue={(areaId) => continueWith(selection, areaId)}
            onJoin={(place, reason) => joinWaitingList(place, false, reason)}
          />
          <Button
            appearance="original-blue"
            title="Choose another area"
            variant="outline"
            onPress={() => {
              clearWebsiteEntry();
              setChoosesOther(true);
            }}
          />
        </>
      ) : (
        <AreaCheckStep
          role={role}
          serviceSlug={isFromWebsite ? serviceSlug : undefined}
          openActionLabel={isSignedIn ? 'Continue' : undefined}
          onOpen={takeOpenPlace}
          onComingSoon={joinWaitingList}
        />
      )}
      {isFromWebsite && (!localityId || preview.failed) ? (
        <Button
          appearance="original-blue"
          title="Browse services"
          variant="outline"
          onPress={() => {
            clearWebsiteEntry();
            router.replace({ pathname: WaitlistRoutes.BROWSE, params: { view: 'catalog' } });
          }}
        />
      ) : null}
    </AuthScreen>
  );
}
