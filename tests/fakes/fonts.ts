import type { FontSources } from '../../platform/fonts';

export type { FontSources };

let load: (sources: FontSources) => Promise<void> = () => Promise.resolve();

afterEach(() => {
  load = () => Promise.resolve();
});

export function loadFonts(sources: FontSources): Promise<void> {
  return load(sources);
}

/** Makes the fonts of this test load slowly, or not at all. */
export function setFontLoad(next: (sources: FontSources) => Promise<void>): void {
  load = next;
}
