import { StyleSheet, View } from 'react-native';

import type { JobRequestFormState } from '@/areas/requests/job-request/useJobRequestForm';
import { useWaysOn } from '@/areas/requests/job-request/useWaysOn';
import {
  REQUEST_CHANGE_JOB_ADDRESS,
  REQUEST_HELP_CUE,
  REQUEST_PICK_ANOTHER,
  REQUEST_SERVICE_CLOSED,
  REQUEST_SERVICE_CLOSED_HERE,
} from '@/areas/requests/request-copy';
import { InlineError } from '@/areas/requests/request-form/Step';
import { Button } from '@/components/Button';
import { ObHelpCue } from '@/components/ObHelpCue';
import { spacing } from '@/components/theme/tokens';
import { placeOfAddress } from '@/services/places/waitlist-place';

/** Stands in place of Send while the service takes no requests, at all or at the job's address. */
export function ClosedServiceBox({ form }: { form: JobRequestFormState }) {
  const { draft, slug, isServiceClosed, area } = form;
  const waysOn = useWaysOn(draft.categoryId, slug);
  const { location } = area;

  if (isServiceClosed) {
    return (
      <View style={styles.box} testID="request-service-closed">
        <InlineError message={REQUEST_SERVICE_CLOSED} />
        <Button
          appearance="original-blue"
          onPress={waysOn.pickAnotherService}
          testID="request-pick-another"
          title={REQUEST_PICK_ANOTHER}
        />
        <ObHelpCue label={REQUEST_HELP_CUE} onPress={waysOn.getHelp} testID="request-help-cue" />
      </View>
    );
  }
  return (
    <View style={styles.box} testID="request-service-closed-here">
      <InlineError message={REQUEST_SERVICE_CLOSED_HERE} />
      <Button
        appearance="original-blue"
        onPress={waysOn.openAddressPicker}
        testID="request-change-job-address"
        title={REQUEST_CHANGE_JOB_ADDRESS}
      />
      <View style={styles.others}>
        {location ? (
          <Button
            appearance="original-blue"
            fullWidth={false}
            onPress={() =>
              waysOn.openWaitingList({ ...placeOfAddress(location), reason: 'service_closed' })
            }
            size="sm"
            testID="request-closed-service-waitlist"
            title="Join the waiting list"
            variant="tertiary"
          />
        ) : null}
        <Button
          appearance="original-blue"
          fullWidth={false}
          onPress={waysOn.pickAnotherService}
          size="sm"
          testID="request-pick-another"
          title={REQUEST_PICK_ANOTHER}
          variant="tertiary"
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: spacing.md },
  others: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-around' },
});
