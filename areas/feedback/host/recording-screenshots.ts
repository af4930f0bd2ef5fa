import type { RecordingTimeline } from '@/areas/feedback/host/recording-timeline';
import type { ShownRecording } from '@/areas/feedback/host/shown-recording';
import { noScreenshotCopy } from '@/areas/feedback/host/host-words';
import type {
  VoiceScreenshot,
  VoiceScreenshotResult,
} from '@/areas/feedback/recording/voice-screenshot';
import { keepVoiceScreenshotFile } from '@/services/feedback/voice-feedback-files';
import type { VoiceFeedbackUploader } from '@/services/feedback/voice-feedback-upload.service';
import type { VoiceScreenshotFailure } from '@/services/feedback/voice-feedback.types';

const VOICE_UNDO_SCREENSHOT_MS = 3000;
const NOTICE_MS = 3000;

type Options = {
  recordingId: string;
  uploader: VoiceFeedbackUploader;
  timeline: RecordingTimeline;
  shown: ShownRecording;
  maxScreenshots: number;
};

/** The screenshots of one recording. */
export class RecordingScreenshots {
  count = 0;
  /** The end of the recording waits for it, or the picture would be missing from what the end announces. */
  saved: Promise<void> = Promise.resolve();
  private isTaking = false;

  constructor(private readonly options: Options) {}

  /** `isWanted` is false as soon as the recording ends. A second tap does nothing while a picture is taken. */
  async take(
    capture: () => Promise<VoiceScreenshotResult>,
    isWanted: () => boolean,
  ): Promise<void> {
    if (this.isTaking) return;
    this.isTaking = true;
    const result = await capture();
    if (isWanted()) {
      if (result.ok) this.saved = this.keep(result, isWanted);
      else this.tellFailure(result.reason);
    }
    await this.saved;
    this.isTaking = false;
  }

  undo(): void {
    const { shown, uploader, recordingId } = this.options;
    const eventSeq = shown.view.lastScreenshotSeq;
    if (eventSeq === null) return;
    shown.show({ lastScreenshotSeq: null });
    this.count -= 1;
    uploader.cancelScreenshot(recordingId, eventSeq);
  }

  private tellFailure(reason: VoiceScreenshotFailure): void {
    const { shown, timeline } = this.options;
    timeline.addInteraction({ kind: 'mark', reason });
    timeline.flushEvents();
    shown.showFor(NOTICE_MS, { screenshotNotice: noScreenshotCopy(reason) });
  }

  private async keep(screenshot: VoiceScreenshot, isWanted: () => boolean): Promise<void> {
    const { bytes, mime, width, height, cropTopPx } = screenshot;
    const { recordingId, uploader, timeline, shown, maxScreenshots } = this.options;
    if (this.count >= maxScreenshots) {
      timeline.addInteraction({ kind: 'mark', reason: 'failed' });
      timeline.flushEvents();
      return;
    }
    const eventSeq = timeline.addInteraction({
      kind: 'screenshot',
      w: width,
      h: height,
      cropTopPx,
    });
    if (eventSeq === null) return;
    this.count += 1;
    const uri = await keepVoiceScreenshotFile(recordingId, eventSeq, { bytes, mime });
    timeline.flushEvents();
    uploader.addScreenshot(recordingId, { eventSeq, mime, size: bytes.length, uri, bytes });
    if (isWanted()) shown.showFor(VOICE_UNDO_SCREENSHOT_MS, { lastScreenshotSeq: eventSeq });
  }
}
