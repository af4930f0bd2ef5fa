/** What testers agree to, and what they take back. */
import {
  deleteAllMyVoiceRecordings,
  deleteVoiceRecording,
  getVoiceFeedbackStatus,
  giveVoiceFeedbackConsent,
  listMyVoiceRecordings,
  voiceApiError,
  withdrawVoiceFeedbackConsent,
} from '@/services/feedback/voice-feedback.service';
import type { VoiceFeedbackStatus } from '@/services/feedback/voice-feedback.types';
import { sendOrCheck } from '@/services/http/send-once';

/** The ids of the latest recordings and notes that the service still has. */
const heldIds = async (): Promise<string[]> =>
  (await listMyVoiceRecordings()).items
    .filter(({ status }) => status !== 'deleted')
    .map(({ id }) => id);

const isNothingHeld = async () => (await heldIds()).length === 0;

/** Succeeds also when the recording is gone already. */
export const deleteMyRecording = (recordingId: string) =>
  sendOrCheck(
    () =>
      deleteVoiceRecording(recordingId).catch((failure) => {
        if (voiceApiError(failure).status !== 404) throw failure;
      }),
    async () => !(await heldIds()).includes(recordingId),
  );

export const deleteAllMyRecordings = () => sendOrCheck(deleteAllMyVoiceRecordings, isNothingHeld);

/** To the notice that this status came with. */
export const giveMyConsent = ({ consentVersion, consented }: VoiceFeedbackStatus) =>
  sendOrCheck(
    () => giveVoiceFeedbackConsent(consentVersion),
    async () => {
      const now = await getVoiceFeedbackStatus();
      return now.consented && now.consentVersion === consentVersion;
    },
    consented,
  );

/** Deletes all recordings too. */
export const withdrawMyConsent = () =>
  sendOrCheck(
    async () => {
      const { withdrawn } = await withdrawVoiceFeedbackConsent();
      if (!withdrawn) throw new Error('The consent still stands.');
    },
    async () => {
      // While voice feedback is switched off, its status says nothing of consents.
      const { enabled, consented } = await getVoiceFeedbackStatus();
      return enabled && !consented && (await isNothingHeld());
    },
  );
