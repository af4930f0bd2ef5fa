import { StyleSheet, Text } from 'react-native';

import { AREA_CHECK_PROBLEMS } from '@/areas/places/area-check-words';
import type { WebsitePreview } from '@/areas/waiting-list/useWebsitePreview';
import { WebsiteQuoteDraft } from '@/areas/waiting-list/WebsiteQuoteDraft';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { StatusLine } from '@/components/StatusLine';
import { obColors, obType } from '@/components/theme/original-blue';
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';
import { placeOfTown } from '@/services/places/waitlist-place';
import type { CoveragePreview } from '@/services/places/waitlist.service';
import { publicDirectoryId, type WebsiteSelection } from '@/utils/public-slug-rules';

type CheckedPlaceProps = {
  selection: WebsiteSelection;
  preview: WebsitePreview;
  isSignedIn: boolean;
  onContinue: (areaId: string | null) => void;
  onJoin: (place: WaitlistPlace, reason?: string) => void;
};

const isAnswerTo = (selection: WebsiteSelection, { role, place }: CoveragePreview): boolean =>
  role === selection.role && publicDirectoryId(place?.id) === selection.localityId;

/** Why a choice can't go on. */
function reviewMessage(selection: WebsiteSelection, answer: CoveragePreview): string {
  const { place, next, serviceStatus, areaStatus } = answer;
  if (!place || !isAnswerTo(selection, answer) || next !== 'browse')
    return AREA_CHECK_PROBLEMS.unconfirmed;
  if (serviceStatus === 'unavailable') return AREA_CHECK_PROBLEMS.serviceUnavailable;
  if (areaStatus !== 'coming_soon') return AREA_CHECK_PROBLEMS.unconfirmed;
  return `The waiting list for ${place.name} is closed for now. You can check another area.`;
}

/** What the service says to the town that was chosen on the website, and the way on from there. */
export function CheckedPlace(props: CheckedPlaceProps) {
  const { selection, preview, isSignedIn, onContinue, onJoin } = props;
  const { answer, next } = preview;

  if (preview.isFetching) return <StatusLine>Checking your area…</StatusLine>;
  if (preview.failed) {
    return (
      <>
        <FormError appearance="original-blue" text="Couldn't check your area. Please try again." />
        <Button appearance="original-blue" title="Try again" onPress={preview.retry} />
      </>
    );
  }
  if (!answer || !next) return null;

  const { place } = answer;
  const join = (reason?: string) => {
    if (place) onJoin(placeOfTown(place), reason);
  };

  if (next.next === 'continue') {
    const isProvider = selection.role === 'provider';
    return (
      <>
        <Text style={styles.place}>
          {[place?.name, place?.province].filter(Boolean).join(', ')}
        </Text>
        {!isProvider && selection.serviceSlug && !isSignedIn ? (
          <WebsiteQuoteDraft selection={selection} onContinue={() => onContinue(next.areaId)} />
        ) : (
          <>
            <Text style={styles.text}>
              {isProvider
                ? 'You can start your application for this area.'
                : 'Check the exact service address before sending your request.'}
            </Text>
            <Button
              appearance="original-blue"
              title={isProvider ? 'Start application' : 'Continue'}
              onPress={() => onContinue(next.areaId)}
            />
          </>
        )}
      </>
    );
  }

  if (next.next === 'waitlist') {
    return (
      <>
        <Text style={styles.text}>
          {`We’re opening area by area. You can join the waiting list for ${place?.name}.`}
        </Text>
        <Button appearance="original-blue" title="Join the waiting list" onPress={() => join()} />
      </>
    );
  }

  return (
    <>
      <StatusLine>{reviewMessage(selection, answer)}</StatusLine>
      {answer.serviceStatus === 'unavailable' && isAnswerTo(selection, answer) ? (
        <Button
          appearance="original-blue"
          title="Join the waiting list"
          onPress={() => join('service_closed')}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  place: { ...obType.titleLarge, color: obColors.ink },
  text: { ...obType.body, color: obColors.ink },
});
