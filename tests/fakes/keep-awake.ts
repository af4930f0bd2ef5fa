const tags = new Set<string>();

/** Refused where no activity is in front, and by browsers for a page that nobody sees. */
export const wakeLock = { isRefused: false };

afterEach(() => {
  tags.clear();
  wakeLock.isRefused = false;
});

export async function keepScreenAwake(tag: string): Promise<void> {
  if (wakeLock.isRefused) throw new Error('Unable to activate keep awake');
  tags.add(tag);
}

export async function letScreenSleep(tag: string): Promise<void> {
  tags.delete(tag);
}

/** The tags that keep the screen on right now. */
export const awakeTags: ReadonlySet<string> = tags;
