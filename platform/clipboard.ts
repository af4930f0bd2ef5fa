import { getImageAsync, hasImageAsync, setStringAsync } from 'expo-clipboard';

/** Fails where the clipboard refuses it. */
export async function copyText(text: string): Promise<void> {
  if (!(await setStringAsync(text))) throw new Error('The clipboard took nothing.');
}

/** The picture that was copied last as a data link, or null when it was something else. */
export async function readCopiedPicture(jpegQuality: number): Promise<string | null> {
  if (!(await hasImageAsync())) return null;
  const picture = await getImageAsync({ format: 'jpeg', jpegQuality });
  return picture?.data || null;
}
