import { NO_RECORDING, type VoiceRecordingView } from '@/areas/feedback/useVoiceFeedback';

/** What the recording bar shows. It tells only of real changes, as each one draws the bar anew. */
export class ShownRecording {
  private readonly timers = new Map<string, ReturnType<typeof setTimeout>>();

  constructor(private readonly onChange: (view: VoiceRecordingView) => void) {}

  view: VoiceRecordingView = NO_RECORDING;

  show(changes: Partial<VoiceRecordingView>): void {
    const next = { ...this.view, ...changes };
    const names = Object.keys(next) as (keyof VoiceRecordingView)[];
    if (names.every((name) => next[name] === this.view[name])) return;
    this.view = next;
    this.onChange(next);
  }

  /** Takes it away again after a while. A newer one takes its place, with its full time. */
  showFor(ms: number, changes: Partial<VoiceRecordingView>): void {
    for (const name of Object.keys(changes) as (keyof VoiceRecordingView)[]) {
      clearTimeout(this.timers.get(name));
      const hide = () => this.show({ [name]: NO_RECORDING[name] });
      this.timers.set(name, setTimeout(hide, ms));
    }
    this.show(changes);
  }

  /** Nothing but this phase. */
  clear(phase: VoiceRecordingView['phase']): void {
    for (const timer of this.timers.values()) clearTimeout(timer);
    this.show({ ...NO_RECORDING, phase });
  }
}
