import type { VoiceFeedbackUploader } from '@/services/feedback/voice-feedback-upload.service';
import type {
  VoiceInteraction,
  VoiceInteractionEvent,
  VoiceScreen,
  VoiceTimelineEvent,
} from '@/services/feedback/voice-feedback.types';

const VOICE_MAX_TIMELINE_EVENTS = 3000;

type Milestone = Exclude<VoiceTimelineEvent['kind'], 'screen'>;

type Options = {
  recordingId: string;
  uploader: VoiceFeedbackUploader;
  maxInteractionEvents: number;
  /** The length of the sound so far: events are found by what was said at the time. */
  getElapsedMs: () => number;
};

/** What the tester does during a recording. It collects, and goes to the upload queue with each `flush`. */
export class RecordingTimeline {
  private events: VoiceTimelineEvent[] = [];
  private nextSeq = 0;
  private interactions: VoiceInteractionEvent[] = [];
  private nextInteractionSeq = 0;
  private visitSeq: number | null = null;
  private screenKey: string | null = null;

  constructor(private readonly options: Options) {}

  /** False for the screen that the tester is on already. */
  addScreen(screen: VoiceScreen): boolean {
    const key = [screen.area, screen.route, screen.routeQuery ?? ''].join('|');
    if (key === this.screenKey) return false;
    this.screenKey = key;
    this.visitSeq = this.add({ kind: 'screen', ...screen }) ?? this.visitSeq;
    return true;
  }

  addMilestone(kind: Milestone): void {
    this.add({ kind });
  }

  /** Gives the number of the interaction, or null when there are too many. */
  addInteraction(interaction: VoiceInteraction): number | null {
    if (this.nextInteractionSeq >= this.options.maxInteractionEvents) return null;
    const seq = this.nextInteractionSeq;
    this.nextInteractionSeq += 1;
    this.interactions.push({ seq, t: this.secondsNow(), visitSeq: this.visitSeq, ...interaction });
    return seq;
  }

  flush(): void {
    const { uploader, recordingId } = this.options;
    uploader.addEvents(recordingId, this.events.splice(0));
    uploader.addInteractionEvents(recordingId, this.interactions.splice(0));
  }

  private add(event: { kind: Milestone } | ({ kind: 'screen' } & VoiceScreen)): number | null {
    if (this.nextSeq >= VOICE_MAX_TIMELINE_EVENTS) return null;
    const seq = this.nextSeq;
    this.nextSeq += 1;
    this.events.push({ seq, t: this.secondsNow(), ...event });
    return seq;
  }

  /** With one decimal. */
  private secondsNow(): number {
    return Math.round(this.options.getElapsedMs() / 100) / 10;
  }
}
