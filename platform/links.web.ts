/** A page has an address, not a link that started it; whoever needs the address reads it. */
export function getInitialLink(): Promise<string | null> {
  return Promise.resolve(null);
}

/** No page can open the browser's settings. */
export async function openPermissionSettings(): Promise<void> {}
