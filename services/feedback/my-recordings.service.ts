/** What testers delete of what they have sent. After a lost answer the service is asked whether it is gone. */
import {
  deleteAllMyVoiceRecordings,
  deleteVoiceRecording,
  getVoiceFeedbackStatus,
  listMyVoiceRecordings,
  voiceApiError,
  withdrawVoiceFeedbackConsent,
} from '@/services/feedback/voice-feedback.service';
import { sendOrFind } from '@/services/http/send-or-find';

/** The ids of the latest recordings and notes that the service still has. */
const heldIds = async (): Promise<string[]> =>
  (await listMyVoiceRecordings()).items
    .filter(({ status }) => status !== 'deleted')
    .map(({ id }) => id);

const isNothingHeld = async () => (await heldIds()).length === 0;

/** Succeeds also when the recording is gone already. */
export async function deleteMyRecording(recordingId: string): Promise<void> {
  await sendOrFind<unknown, boolean>({
    what: `delete voice recording ${recordingId}`,
    send: () =>
      deleteVoiceRecording(recordingId).catch((failure) => {
        if (voiceApiError(failure).status !== 404) throw failure;
      }),
    find: async () => !(await heldIds()).includes(recordingId),
  });
}

export async function deleteAllMyRecordings(): Promise<void> {
  await sendOrFind<unknown, boolean>({
    what: 'delete all voice recordings',
    send: deleteAllMyVoiceRecordings,
    find: isNothingHeld,
  });
}

/** Deletes all recordings too. */
export async function withdrawMyConsent(): Promise<void> {
  await sendOrFind<unknown, boolean>({
    what: 'withdraw the consent to voice feedback',
    send: async () => {
      const { withdrawn } = await withdrawVoiceFeedbackConsent();
      if (!withdrawn) throw new Error('The consent still stands.');
    },
    find: async () => {
      // While voice feedback is switched off, its status says nothing of consents.
      const { enabled, consented } = await getVoiceFeedbackStatus();
      return enabled && !consented && (await isNothingHeld());
    },
  });
}
