import {
  VOICE_CONSENT_FAILED_COPY,
  VOICE_SWITCHED_OFF_COPY,
} from '@/areas/feedback/host/host-words';
import type { StartResult } from '@/areas/feedback/host/start-recording';
import type { FeedbackStatus } from '@/areas/feedback/host/useFeedbackStatus';
import type { Sheets, StartSheet } from '@/areas/feedback/host/useSheets';
import {
  giveVoiceFeedbackConsent,
  voiceApiError,
} from '@/services/feedback/voice-feedback.service';

export type StartFromSheet = (options: {
  continuesRecordingId?: string;
  /** The tester has just agreed, which the service's next answer may not know yet. */
  hasAgreed: boolean;
  isWanted: () => boolean;
}) => Promise<StartResult>;

/** What the buttons of the first sheet do: a tester agrees to the notice, and begins to record. */
export function useStartSheet(sheets: Sheets, feedback: FeedbackStatus, start: StartFromSheet) {
  function waitWith(sheet: StartSheet): () => boolean {
    sheets.open({ ...sheet, busy: true, message: undefined, microphoneHelp: undefined });
    return sheets.newClaim();
  }

  async function record(sheet: StartSheet, hasAgreed = false): Promise<void> {
    const isWanted = waitWith(sheet);
    const { continuesRecordingId } = sheet;
    const result = await start({ continuesRecordingId, hasAgreed, isWanted });
    if (!isWanted()) return;
    if (result.is === 'refused') {
      const { message, microphoneHelp } = result;
      sheets.open({ ...sheet, message, microphoneHelp });
    } else if (result.is === 'switched off') {
      // The rest of the app offers it as long as the last status does.
      void feedback.refresh();
      sheets.open({ ...sheet, message: VOICE_SWITCHED_OFF_COPY });
    } else if (result.is === 'without consent') {
      feedback.setConsented(false);
      sheets.open({ ...sheet, step: 'consent', consentMode: 'record' });
    } else {
      sheets.open(null);
    }
  }

  async function agree(sheet: StartSheet): Promise<void> {
    const { status } = feedback;
    if (!status?.enabled) {
      sheets.open({ ...sheet, message: VOICE_SWITCHED_OFF_COPY });
      return;
    }
    const isWanted = waitWith(sheet);
    try {
      await giveVoiceFeedbackConsent(status.consentVersion);
    } catch (failure) {
      if (isWanted()) explainRefusal(sheet, failure);
      return;
    }
    feedback.setConsented(true);
    if (!isWanted()) return;
    if (sheet.consentMode === 'note') sheets.open({ kind: 'note', note: sheet.note });
    else await record(sheet, true);
  }

  function explainRefusal(sheet: StartSheet, failure: unknown): void {
    const isOutdated = voiceApiError(failure).code === 'consent_version_outdated';
    if (isOutdated && sheet.note) {
      sheets.open({ kind: 'note', note: { ...sheet.note, mustReadNotice: true } });
      return;
    }
    // The newer notice takes the place of the one that was shown.
    if (isOutdated) void feedback.refresh();
    sheets.open({ ...sheet, message: VOICE_CONSENT_FAILED_COPY });
  }

  return { record, agree };
}
