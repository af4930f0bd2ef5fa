import type { SoundPlayer } from '@/platform/audio';

let speaking: SoundPlayer | null = null;

/** The voice note that starts pauses the one that plays. */
export function beginToSpeak(player: SoundPlayer): void {
  if (speaking !== player) speaking?.pause();
  speaking = player;
}

/** The microphone would hear it too. */
export function hushForRecording(): void {
  speaking?.pause();
  speaking = null;
}
