import { loadAsync } from 'expo-font';

/** Font files by the family name under which text styles ask for them. A file is what `require` gives. */
export type FontSources = Record<string, number>;

export async function loadFonts(sources: FontSources): Promise<void> {
  await loadAsync(sources);
}
