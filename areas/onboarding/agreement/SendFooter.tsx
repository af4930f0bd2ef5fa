import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import type { useLegalTexts } from '@/areas/legal/useLegalTexts';
import type {
  SendFailure,
  useSendApplication,
} from '@/areas/onboarding/agreement/useSendApplication';
import { APPLICATION_STEPS } from '@/areas/onboarding/application-steps';
import { ProviderApplicationDraftActions } from '@/areas/onboarding/ProviderApplicationDraftActions';
import { useOpenWaitingList } from '@/areas/places/useOpenWaitingList';
import { isWaitlistOpen, useWaitlistFormConfig } from '@/areas/places/useWaitlistFormConfig';
import { Button, type ButtonProps } from '@/components/Button';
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
      <FormError appearance="original-blue" text={failure?.text ?? ''} />
      <WaysOn failure={failure} fields={fields} />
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

type WaysOnProps = { failure: SendFailure | null; fields: ApplicationFields };

/** After a failure: to the step that has to be mended, to the waiting list, or to what the service knows. */
function WaysOn({ failure, fields }: WaysOnProps) {
  const router = useRouter();
  const isInDoubt = useApplicationSession((session) => session.isInDoubt);
  const openWaitingList = useOpenWaitingList('provider');
  const isAreaClosed = failure?.isAreaClosed ?? false;
  const waitingList = useWaitlistFormConfig('provider', isAreaClosed);
  const step = APPLICATION_STEPS.find(({ key }) => key === failure?.step);

  const join = () =>
    openWaitingList({
      province: fields.province.trim(),
      cityMunicipality: fields.city.trim(),
      serviceCategoryIds: fields.categoryIds,
      ...(failure?.localityId ? { localityId: failure.localityId } : {}),
    });

  if (waitingList.isLoading) return null;
  const canJoin = isAreaClosed && isWaitlistOpen(waitingList.data);
  return (
    <>
      {step ? (
        <Way title={`Go to ${step.name}`} onPress={() => router.dismissTo(step.route)} />
      ) : null}
      {canJoin ? <Way title="Join the waiting list" onPress={join} /> : null}
      {!canJoin && (isInDoubt || failure?.isRefused) ? (
        <Way
          title="Check status"
          onPress={() => router.push(Routes.PROVIDER_ONBOARDING.REVIEW_PENDING)}
        />
      ) : null}
    </>
  );
}

const Way = (button: Pick<ButtonProps, 'title' | 'onPress'>) => (
  <Button
    {...button}
    appearance="original-blue"
    fullWidth={false}
    size="sm"
    style={styles.way}
    variant="secondary"
  />
);

const styles = StyleSheet.create({
  column: { gap: spacing.sm },
  way: { alignSelf: 'flex-start' },
  note: { ...obType.meta, color: obColors.inkBody },
});
