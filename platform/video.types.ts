import type { StyleProp, ViewStyle } from 'react-native';

export type VideoDetails = {
  seconds: number;
  tracks: { width: number; height: number; isSupported: boolean }[];
};

export type VideoPlayerProps = {
  uri: string;
  /** The video could not be loaded or played. */
  onError?: () => void;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};
