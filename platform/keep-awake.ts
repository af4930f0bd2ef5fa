import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

/** Keeps the screen on until the same tag lets it sleep again. */
export async function keepScreenAwake(tag: string): Promise<void> {
  await activateKeepAwakeAsync(tag);
}

export async function letScreenSleep(tag: string): Promise<void> {
  await deactivateKeepAwake(tag);
}
