import { useState, type RefObject } from 'react';
import type { View } from 'react-native';

import {
  NOTE_FAILED_COPY,
  NOTE_KEPT_COPY,
  NOTE_KEPT_WITHOUT_PICTURES_COPY,
  NOTES_OFF_COPY,
  NOTICE_FAILED_COPY,
  VOICE_SCREENSHOT_BLOCKED_SCREEN_COPY,
} from '@/areas/feedback/host/host-words';
import { appVersionForFeedback } from '@/areas/feedback/host/app-version';
import { useReviewer } from '@/areas/feedback/host/reviewer';
import { NoteSender } from '@/areas/feedback/host/send-note';
import type { FeedbackStatus } from '@/areas/feedback/host/useFeedbackStatus';
import { useScreenInFront } from '@/areas/feedback/host/useScreenInFront';
import type { KeptNote } from '@/areas/feedback/host/useSheets';
import { isScreenshotBlockedRoute } from '@/areas/feedback/recording/screenshot-blocked-routes';
import { TypeNoteSheet, type TypedNote } from '@/areas/feedback/sheets/TypeNoteSheet';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { voiceApiError } from '@/services/feedback/voice-feedback.service';
import type { VoiceFeedbackStatus } from '@/services/feedback/voice-feedback.types';

type NewNoteProps = {
  kept?: KeptNote;
  feedback: FeedbackStatus;
  contentView: RefObject<View | null>;
  newClaim: () => () => boolean;
  /** The writer has to agree to the notice first. */
  onNeedsConsent: (note: KeptNote) => void;
  onClose: () => void;
};

/** A note about the screen in front, from its first word until the service has all of it. */
export function NewNote(props: NewNoteProps) {
  const { kept, feedback, contentView, newClaim, onNeedsConsent, onClose } = props;
  const screen = useScreenInFront();
  const [sender] = useState(() => new NoteSender());
  const { isBusy, run } = useOneAtATime();
  const [mustReadNotice, setMustReadNotice] = useState(kept?.mustReadNotice === true);
  const [error, setError] = useState(mustReadNotice ? NOTICE_FAILED_COPY : null);
  const picturesEnabled = feedback.status?.screenshotsEnabled === true;
  const isBlocked = isScreenshotBlockedRoute(screen.route);

  const submit = (note: TypedNote) =>
    run(async () => {
      const isWanted = newClaim();
      setError(null);
      const problem = await (mustReadNotice ? readNotice(note, isWanted) : send(note, isWanted));
      if (isWanted()) setError(problem);
    });

  /** Gives what went wrong, if anything did. */
  async function send(note: TypedNote, isWanted: () => boolean): Promise<string | null> {
    const options = {
      screen,
      reviewer: useReviewer.getState(),
      appVersion: appVersionForFeedback(),
      contentView,
      isWanted,
    };
    try {
      if (await sender.send(note, options)) onClose();
      return null;
    } catch (failure) {
      const { status, code } = voiceApiError(failure);
      if (status !== 409 || code !== 'consent_required') return NOTE_FAILED_COPY;
      feedback.setConsented(false);
      return readNotice(note, isWanted);
    }
  }

  async function readNotice(note: TypedNote, isWanted: () => boolean): Promise<string | null> {
    const notice = await feedback.refresh();
    if (!isWanted()) return null;
    if (notice && isValidNotice(notice)) {
      const hasAttachments = note.attachScreenshot || note.pictures.length > 0;
      onNeedsConsent({
        text: note.text,
        hadAttachments: hasAttachments || kept?.hadAttachments === true,
      });
      return null;
    }
    setMustReadNotice(true);
    return notice?.enabled === false ? NOTES_OFF_COPY : NOTICE_FAILED_COPY;
  }

  const keptNotice = picturesEnabled ? NOTE_KEPT_COPY : NOTE_KEPT_WITHOUT_PICTURES_COPY;
  return (
    <TypeNoteSheet
      attachmentNotice={kept?.hadAttachments ? keptNotice : undefined}
      busy={isBusy}
      error={error}
      initialText={kept?.text}
      onClose={onClose}
      onSubmit={(note) => void submit(note)}
      screenshotAllowed={picturesEnabled && !isBlocked}
      screenshotBlockedReason={isBlocked ? VOICE_SCREENSHOT_BLOCKED_SCREEN_COPY : null}
      visible
    />
  );
}

/** Nobody is asked to agree to a notice that says nothing. */
const isValidNotice = ({
  enabled,
  consentVersion,
  retentionDays,
  consentLines = [],
}: VoiceFeedbackStatus) =>
  enabled && /^vf-\d{1,4}$/.test(consentVersion) && retentionDays >= 1 && consentLines.length > 0;
