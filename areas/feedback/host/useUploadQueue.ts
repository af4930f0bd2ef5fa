import { useEffect, useEffectEvent, useState } from 'react';
import { AppState } from 'react-native';

import { watchNetworkBack } from '@/services/feedback/network-back';
import {
  VoiceFeedbackUploader,
  type VoiceUploadNotice,
  type VoiceUploadProgress,
} from '@/services/feedback/voice-feedback-upload.service';
import type { VoiceFeedbackStatus } from '@/services/feedback/voice-feedback.types';
import { withinTime } from '@/utils/time-limit';

export type UploadQueue = {
  uploader: VoiceFeedbackUploader;
  /** Tells whenever the progress of a recording may have changed. Returns the function that ends it. */
  follow: (onChange: () => void) => () => void;
};

type Options = {
  accountId: string;
  status: VoiceFeedbackStatus | null;
  onNotice: (recordingId: string, notice: VoiceUploadNotice) => void;
  /** Settles when nobody gives the queue anything more: the account is signed out. */
  finishWork: () => Promise<void>;
};

const LONGEST_FINISH_MS = 10_000;

/** Two queues of one account would write over each other's recordings, so each waits for the one before. */
let lastClosed: Promise<void> = Promise.resolve();

/** The account's upload queue, at work for as long as the component is there. Null for a moment at first. */
export function useUploadQueue({ accountId, status, onNotice, finishWork }: Options) {
  const [queue, setQueue] = useState<UploadQueue | null>(null);
  const tellNotice = useEffectEvent(onNotice);
  const finish = useEffectEvent(finishWork);

  useEffect(() => {
    let opened: VoiceFeedbackUploader | null = null;
    let isOver = false;
    void lastClosed.then(() => {
      if (isOver) return;
      const followers = new Set<() => void>();
      const uploader = new VoiceFeedbackUploader({
        accountId,
        onNotice: (recordingId, notice) => tellNotice(recordingId, notice),
        onChange: () => followers.forEach((tell) => tell()),
      });
      opened = uploader;
      uploader.kick();
      setQueue({
        uploader,
        follow(tell) {
          followers.add(tell);
          return () => void followers.delete(tell);
        },
      });
    });
    return () => {
      isOver = true;
      opened?.suspend();
      const closed = Promise.all([lastClosed, finish()]).then(() => opened?.dispose());
      lastClosed = withinTime(closed, LONGEST_FINISH_MS, undefined);
    };
  }, [accountId]);

  const uploader = queue?.uploader;
  useEffect(() => {
    if (uploader && status?.enabled) setLimits(uploader, status);
  }, [uploader, status]);

  useEffect(() => {
    if (!uploader) return undefined;
    const stopWatching = watchNetworkBack(() => uploader.kick());
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') uploader.kick();
    });
    return () => {
      stopWatching();
      subscription.remove();
    };
  }, [uploader]);

  return queue;
}

function setLimits(uploader: VoiceFeedbackUploader, status: VoiceFeedbackStatus): void {
  uploader.partMaxBytes = status.partMaxBytes;
  uploader.screenshotMaxBytes = status.screenshotMaxBytes ?? null;
  if (status.lateUploadDays) uploader.setKeepDays(status.lateUploadDays);
}

export function useUploadProgress(
  { uploader, follow }: UploadQueue,
  recordingId: string,
): VoiceUploadProgress {
  const [progress, setProgress] = useState(() => uploader.progress(recordingId));
  useEffect(() => {
    const read = () => setProgress(uploader.progress(recordingId));
    read();
    return follow(read);
  }, [uploader, follow, recordingId]);
  return progress;
}
