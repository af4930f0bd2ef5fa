/** A browser page has no status bar. */
export function StatusBar(_props: { style: 'light' | 'dark' }) {
  return null;
}
