import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import type { useLegalTexts } from '@/areas/legal/useLegalTexts';
import type {
  SendFailure,
  useSendApplication,
} from '@/areas/onboarding/agreement/useSendApplication';
import { ProviderApplicationDraftActions } from '@/areas/onboarding/ProviderApplicationDraftActions';
import { useOpenWaitingList } from '@/areas/places/useOpenWaitingList';
import { isWaitlistOpen, useWaitlistFormConfig } from '@/areas/places/useWaitlistFormConfig';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { RetryLine } from '@/components/RetryLine';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import type { ApplicationFields } from '@/services/onboarding/application-fields';
import { useApplicationSession } from '@/services/onboarding/application-session.store';

type SendFooterProps = {
  fields: ApplicationFields;
  hasAgreed: boolean;
  isAdult: boolean;
  legal: ReturnType<typeof useLegalTexts>;
  sending: ReturnType<typeof useSendApplication>;
};

/** Sends the application, once everything is confirmed, and says what keeps it from going out. */
export function SendFooter({ fields, hasAgreed, isAdult, legal, sending }: SendFooterProps) {
  const { phase, busy, conflict } = useApplicationSession();
  const { isSending, failure, send } = sending;
  const isReady = phase === 'ready' && !busy && !conflict;
  const unconfirmed = hasAgreed
    ? 'Confirm that you are 18 or older.'
    : 'Tick the box above to agree first.';

  return (
    <View style={styles.column}>
      {failure ? <Failure failure={failure} fields={fields} /> : null}
      <MissingFigures legal={legal} />
      {hasAgreed && isAdult ? null : (
        <Text accessibilityLiveRegion="polite" style={styles.note} testID="terms-submit-hint">
          {unconfirmed}
        </Text>
      )}
      <Button
        appearance="original-blue"
        disabled={!hasAgreed || !isAdult || !legal.valuesLoaded || !isReady}
        loading={isSending}
        onPress={send}
        size="lg"
        title="Send application"
      />
      <ProviderApplicationDraftActions disabled={isSending} fields={fields} />
    </View>
  );
}

/** Nobody agrees to amounts and hours that may be out of date. */
function MissingFigures({ legal }: Pick<SendFooterProps, 'legal'>) {
  if (legal.valuesLoaded) return null;
  if (legal.valuesFailed)
    return (
      <RetryLine
        appearance="original-blue"
        isBusy={legal.retrying}
        label={legal.retrying ? 'Trying again…' : 'Try again'}
        onRetry={legal.retryValues}
        testID="agreement-values-error"
        text="The current amounts and hours in the agreement could not be loaded. Try again before you send."
      />
    );
  return (
    <Text style={styles.note} testID="agreement-values-loading">
      Loading the current amounts and hours in the agreement…
    </Text>
  );
}

type FailureProps = { failure: SendFailure; fields: ApplicationFields };

function Failure({ failure, fields }: FailureProps) {
  const { text, isAreaClosed, localityId } = failure;
  const router = useRouter();
  const openWaitingList = useOpenWaitingList('provider');
  const waitingList = useWaitlistFormConfig('provider', isAreaClosed);

  const join = () =>
    openWaitingList({
      province: fields.province.trim(),
      cityMunicipality: fields.city.trim(),
      serviceCategoryIds: fields.categoryIds,
      ...(localityId ? { localityId } : {}),
    });
  const way =
    isAreaClosed && isWaitlistOpen(waitingList.data)
      ? { title: 'Join the waiting list', onPress: join }
      : {
          title: 'Check status',
          onPress: () => router.push(Routes.PROVIDER_ONBOARDING.REVIEW_PENDING),
        };

  return (
    <View style={styles.column}>
      <FormError appearance="original-blue" text={text} />
      {waitingList.isLoading ? null : (
        <Button
          appearance="original-blue"
          fullWidth={false}
          size="sm"
          style={styles.way}
          variant="secondary"
          {...way}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.sm },
  way: { alignSelf: 'flex-start' },
  note: { ...obType.meta, color: obColors.inkBody },
});
