import type { StyleProp, ViewStyle } from 'react-native';

export type WebPageProps = {
  html: string;
  /** The address that the page believes it has. */
  baseUrl: string;
  /** Decides about each address that the page wants to go to. */
  mayLoad: (request: { url: string; isTopFrame: boolean }) => boolean;
  /** What the page said through `window.ReactNativeWebView.postMessage(text)`, and where it was said. */
  onMessage: (message: { text: string; url: string }) => void;
  onAddressChange?: (url: string) => void;
  onNewWindow?: () => void;
  /** The page couldn't load, or its process ended. */
  onBroken?: () => void;
  onLoaded?: () => void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};
