import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { JobRequestFormState } from '@/areas/requests/job-request/useJobRequestForm';
import { REQUEST_REATTACH } from '@/areas/requests/request-copy';
import { Button } from '@/components/Button';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** What the customer should know about the draft and the place before they go on. */
export function DraftNotices({ form }: { form: JobRequestFormState }) {
  const { area, hasMedia, leaving, savedJobType, send } = form;
  return (
    <>
      {area.isRechecking ? (
        <Notice testID="request-area-rechecking">
          <Text style={styles.text}>Checking availability...</Text>
        </Notice>
      ) : null}
      {form.isDraftSaved ? (
        <Notice testID="request-draft-notice">
          <Text style={styles.text} testID="request-draft-saved">
            Draft saved on this phone for 24 hours.
          </Text>
          {hasMedia ? (
            <Text style={styles.text}>You can reattach your files when you return.</Text>
          ) : null}
          <SmallButton
            disabled={send.isSending}
            onPress={leaving.saveAndLeave}
            title="Save and leave"
            variant="tertiary"
          />
        </Notice>
      ) : null}
      {form.isReattachWanted ? (
        <Notice testID="request-reattach-notice">
          <Text style={styles.text}>{REQUEST_REATTACH}</Text>
        </Notice>
      ) : null}
      {savedJobType.isRestoring ? (
        <Notice testID="request-restore-type-notice">
          <Text style={styles.text}>
            {savedJobType.isReading
              ? 'Checking your saved job type…'
              : 'Your saved job type could not be confirmed.'}
          </Text>
          {savedJobType.hasFailed && !savedJobType.isReading ? (
            <SmallButton
              onPress={savedJobType.retry}
              title="Check job type again"
              variant="tertiary"
            />
          ) : null}
          {savedJobType.isReading ? null : (
            <SmallButton
              onPress={() => {
                savedJobType.drop();
                form.change({ intakeAnswers: {}, numberText: {} });
              }}
              title="Continue with this service only"
              variant="outline"
            />
          )}
        </Notice>
      ) : null}
    </>
  );
}

function Notice({ testID, children }: { testID: string; children: ReactNode }) {
  return (
    <View accessibilityLiveRegion="polite" style={styles.notice} testID={testID}>
      {children}
    </View>
  );
}

type SmallButtonProps = {
  title: string;
  variant: 'tertiary' | 'outline';
  disabled?: boolean;
  onPress: () => void;
};

const SmallButton = (props: SmallButtonProps) => (
  <Button
    appearance="original-blue"
    fullWidth={false}
    size="sm"
    style={props.variant === 'tertiary' && styles.plainButton}
    {...props}
  />
);

const styles = StyleSheet.create({
  notice: {
    alignItems: 'flex-start',
    backgroundColor: obColors.soft,
    borderRadius: obRadius.card,
    gap: spacing.xs,
    marginBottom: spacing.lg,
    padding: spacing.md,
  },
  // Its words stand under those of the notice.
  plainButton: { marginLeft: -spacing.md },
  text: { ...obType.meta, color: obColors.inkBody },
});
