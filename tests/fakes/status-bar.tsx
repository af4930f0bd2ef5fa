import { View } from 'react-native';

/** Leaves a mark in the tree, so that a test can see which style a screen asks for. */
export function StatusBar({ style }: { style: 'light' | 'dark' }) {
  return <View testID={`status-bar-${style}`} />;
}
