const tags = new Set<string>();

afterEach(() => tags.clear());

export function keepScreenAwake(tag: string): Promise<void> {
  tags.add(tag);
  return Promise.resolve();
}

export function letScreenSleep(tag: string): Promise<void> {
  tags.delete(tag);
  return Promise.resolve();
}

/** The tags that keep the screen on right now. */
export const awakeTags: ReadonlySet<string> = tags;
