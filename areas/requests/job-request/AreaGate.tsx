import { ActivityIndicator, ScrollView, StyleSheet, Text } from 'react-native';

import { AreaCheckStep } from '@/areas/places/AreaCheckStep';
import type { JobRequestFormState } from '@/areas/requests/job-request/useJobRequestForm';
import { useWaysOn } from '@/areas/requests/job-request/useWaysOn';
import { useFormLayout } from '@/areas/requests/request-form/RequestFormPage';
import { Button } from '@/components/Button';
import { LiveBox } from '@/components/LiveBox';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** Makes sure that the service takes requests where the job is, before anything is filled in. */
export function AreaGate({ form }: { form: JobRequestFormState }) {
  const { area, draft, slug, serviceName } = form;
  const { state, place, location } = area;
  const { gutter } = useFormLayout();
  const waysOn = useWaysOn(draft.categoryId, slug);
  const isUnclear = state === 'error' || state === 'review';
  const where = place?.cityMunicipality ? `in ${place.cityMunicipality}` : 'at this address';

  return (
    <ScrollView
      contentContainerStyle={[styles.gate, { paddingHorizontal: gutter }]}
      keyboardShouldPersistTaps="handled"
      testID="request-area-gate"
    >
      <Text accessibilityRole="header" style={styles.title}>
        Check your area for {serviceName}
      </Text>
      {state === 'checking' ? (
        <LiveBox style={styles.checking}>
          <ActivityIndicator color={obColors.action} size="small" />
          <Text style={styles.text}>Checking availability…</Text>
        </LiveBox>
      ) : state === 'pick' && slug ? (
        <AreaCheckStep
          onComingSoon={waysOn.openWaitingList}
          onOpen={({ localityId }) => {
            if (localityId) area.setTown(localityId);
            // Found by the phone's location, outside every town on the list: the exact address says the rest.
            else waysOn.openAddressPicker();
          }}
          openActionLabel="Continue to request"
          requestPreflight
          role="customer"
          serviceSlug={slug}
        />
      ) : (
        <>
          <Text accessibilityLiveRegion="polite" style={styles.text}>
            {isUnclear
              ? 'We couldn’t check this service right now. Please try again.'
              : `${serviceName} is unavailable ${where} right now.`}
          </Text>
          {isUnclear ? (
            <Button appearance="original-blue" onPress={area.retry} title="Try again" />
          ) : null}
          {state === 'waitlist' && place ? (
            <Button
              appearance="original-blue"
              onPress={() => waysOn.openWaitingList(place)}
              title="Continue to waiting list"
            />
          ) : null}
          <Button
            appearance="original-blue"
            onPress={waysOn.pickAnotherService}
            title="Choose another service"
            variant="tertiary"
          />
          {location ? null : (
            <Button
              appearance="original-blue"
              onPress={() => area.setTown(null)}
              title="Check another town"
              variant="tertiary"
            />
          )}
        </>
      )}
      {state === 'checking' ? null : (
        <Button
          appearance="original-blue"
          onPress={waysOn.openAddressPicker}
          title="Choose a job address"
          variant="tertiary"
        />
      )}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  gate: {
    alignSelf: 'center',
    gap: spacing.base,
    maxWidth: 640,
    paddingVertical: spacing.lg,
    width: '100%',
  },
  title: { ...obType.titleLarge, color: obColors.ink },
  checking: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  text: { ...obType.body, color: obColors.inkBody, flexShrink: 1 },
});
