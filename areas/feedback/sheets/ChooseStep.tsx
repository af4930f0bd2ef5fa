import { SheetButtons, SheetHeading, SheetText } from '@/areas/feedback/sheets/FeedbackSheet';
import { LanguagePicker } from '@/areas/feedback/sheets/LanguagePicker';
import { ReviewerDetails } from '@/areas/feedback/sheets/ReviewerDetails';
import type { VoiceFeedbackSheetProps } from '@/areas/feedback/sheets/VoiceFeedbackSheet';
import { Button } from '@/components/Button';

type ChooseStepProps = VoiceFeedbackSheetProps & {
  heading: string;
  areDetailsOpen: boolean;
  onToggleDetails: () => void;
};

/** All ways to give feedback. */
export function ChooseStep({
  heading,
  busy,
  spokenLanguage,
  onSelectLanguage,
  reviewerDetails = {},
  onChangeReviewerDetails,
  onRecord,
  onTypeNote,
  onMyRecordings,
  writtenFeedbackOpen = true,
  onWrite,
  areDetailsOpen,
  onToggleDetails,
}: ChooseStepProps) {
  return (
    <>
      <SheetHeading>{heading}</SheetHeading>
      <SheetText>
        Talk us through what you see as you use the app. A red bar shows at the top while it
        records.
      </SheetText>
      {onSelectLanguage ? (
        <LanguagePicker disabled={busy} onSelect={onSelectLanguage} selected={spokenLanguage} />
      ) : null}
      {onChangeReviewerDetails ? (
        <ReviewerDetails
          details={reviewerDetails}
          disabled={busy}
          isOpen={areDetailsOpen}
          onChange={onChangeReviewerDetails}
          onToggle={onToggleDetails}
        />
      ) : null}
      <SheetButtons>
        <Button
          accessibilityHint="Starts recording your voice and the screens you open"
          loading={busy}
          onPress={onRecord}
          title="Record voice feedback"
        />
        {onTypeNote ? (
          <Button
            disabled={busy}
            onPress={onTypeNote}
            title="Type a quick note"
            variant="secondary"
          />
        ) : null}
        {onMyRecordings ? (
          <Button disabled={busy} onPress={onMyRecordings} title="My recordings" variant="ghost" />
        ) : null}
        {writtenFeedbackOpen ? (
          <Button
            accessibilityHint="Opens the feedback page in your browser"
            disabled={busy}
            onPress={onWrite}
            title="Write feedback instead"
            variant="secondary"
          />
        ) : null}
      </SheetButtons>
    </>
  );
}
