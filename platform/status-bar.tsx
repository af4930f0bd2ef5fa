import { StatusBar as SystemStatusBar } from 'expo-status-bar';

/** Sets the colour of the clock and the signs in the status bar for as long as it is drawn. */
export function StatusBar({ style }: { style: 'light' | 'dark' }) {
  return <SystemStatusBar style={style} />;
}
