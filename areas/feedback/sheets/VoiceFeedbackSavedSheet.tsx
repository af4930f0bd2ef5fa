import { StyleSheet, View } from 'react-native';

import {
  FeedbackSheet,
  SheetButtons,
  SheetHeading,
  SheetText,
} from '@/areas/feedback/sheets/FeedbackSheet';
import { isFullySent, uploadProgressText } from '@/areas/feedback/sheets/upload-progress-text';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { CheckCircle2 } from '@/components/icons';
import { colors, spacing } from '@/components/theme/tokens';
import type { VoiceUploadProgress } from '@/services/feedback/voice-upload-progress';

const VOICE_SENT_HEADING = 'Sent to Dalvenora';

type VoiceFeedbackSavedSheetProps = {
  visible: boolean;
  step: 'saved' | 'confirm' | 'deleted';
  /** Why the recording ended, or why it is gone. */
  notice: string | null;
  progress: VoiceUploadProgress;
  deleting: boolean;
  error: string | null;
  /** It stopped because it was as long as it may be. */
  canContinue?: boolean;
  onContinue?: () => void;
  onAskDelete: () => void;
  onConfirmDelete: () => void;
  onKeep: () => void;
  onDone: () => void;
};

/** After a recording: how far it has come on its way, and the way to take it back. */
export function VoiceFeedbackSavedSheet(props: VoiceFeedbackSavedSheetProps) {
  const { visible, step, deleting, error, onDone } = props;
  return (
    <FeedbackSheet
      label="Voice feedback saved"
      onBack={() => {
        if (!deleting) onDone();
      }}
      visible={visible}
    >
      {step === 'confirm' ? (
        <ConfirmDelete {...props} />
      ) : step === 'deleted' ? (
        <Deleted {...props} />
      ) : (
        <Saved {...props} />
      )}
      <FormError text={error ?? ''} />
    </FeedbackSheet>
  );
}

function Saved({
  notice,
  progress,
  canContinue = false,
  onContinue,
  onDone,
  onAskDelete,
}: VoiceFeedbackSavedSheetProps) {
  const next = canContinue ? onContinue : undefined;
  return (
    <>
      {isFullySent(progress) ? (
        <>
          <View style={styles.sent} testID="voice-sent-confirmation">
            <View aria-hidden>
              <CheckCircle2 color={colors.success} size={24} />
            </View>
            <SheetHeading>{VOICE_SENT_HEADING}</SheetHeading>
          </View>
          {notice ? <SheetText>{notice}</SheetText> : null}
        </>
      ) : (
        <SheetHeading>{headingOf(progress, notice)}</SheetHeading>
      )}
      <SheetText isLive testID="voice-upload-progress">
        {uploadProgressText(progress)}
      </SheetText>
      <SheetButtons>
        {next ? <Button onPress={next} title="Start Part 2" /> : null}
        <Button onPress={onDone} title="Done" variant={next ? 'secondary' : 'primary'} />
        <Button onPress={onAskDelete} title="Delete this recording" variant="ghost" />
      </SheetButtons>
    </>
  );
}

function headingOf({ outcome, storage }: VoiceUploadProgress, notice: string | null): string {
  if (outcome === 'incomplete') return 'Recording not fully uploaded.';
  if (storage === 'failed') return 'Recording not safely saved.';
  return notice || 'Saved, thank you.';
}

const ConfirmDelete = ({ deleting, onConfirmDelete, onKeep }: VoiceFeedbackSavedSheetProps) => (
  <>
    <SheetHeading>Delete this recording?</SheetHeading>
    <SheetText>
      Your voice and the list of screens from this recording are removed from Dalvenora. This cannot
      be undone.
    </SheetText>
    <SheetButtons>
      <Button
        loading={deleting}
        onPress={onConfirmDelete}
        title="Delete recording"
        variant="destructive"
      />
      <Button disabled={deleting} onPress={onKeep} title="Keep it" variant="secondary" />
    </SheetButtons>
  </>
);

const Deleted = ({ notice, progress, onDone }: VoiceFeedbackSavedSheetProps) => (
  <>
    <SheetHeading>{notice || 'Recording deleted.'}</SheetHeading>
    {progress.outcome === 'unavailable' ? (
      <SheetText>{uploadProgressText(progress)}</SheetText>
    ) : null}
    <Button onPress={onDone} title="Done" />
  </>
);

const styles = StyleSheet.create({
  sent: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
});
