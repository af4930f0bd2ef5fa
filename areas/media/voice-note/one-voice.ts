import type { SoundPlayer } from '@/platform/audio';

let speaking: SoundPlayer | null = null;

/** Two voices at once can't be understood: the one that starts ends the other. */
export function beginToSpeak(player: SoundPlayer): void {
  if (speaking !== player) speaking?.pause();
  speaking = player;
}

/** The microphone would hear it too. */
export function hushForRecording(): void {
  speaking?.pause();
  speaking = null;
}
