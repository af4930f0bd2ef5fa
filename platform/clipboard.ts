import { setStringAsync } from 'expo-clipboard';

/** Fails where the clipboard refuses it. */
export async function copyText(text: string): Promise<void> {
  if (!(await setStringAsync(text))) throw new Error('The clipboard took nothing.');
}
