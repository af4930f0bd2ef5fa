import type { ComponentType, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export type CameraHandle = {
  /** Records until it is stopped or reaches a limit, and gives the file's link. */
  record: (limits: { maxSeconds: number; maxBytes: number }) => Promise<string | null>;
  stop: () => void;
};

export type CameraPreviewProps = {
  ref?: Ref<CameraHandle>;
  /** It can record now. */
  onReady: () => void;
  /** It can't be shown. */
  onError: () => void;
  style?: StyleProp<ViewStyle>;
};

export type CameraFacility = {
  requestCameraPermission: () => Promise<boolean>;
  requestMicrophonePermission: () => Promise<boolean>;
  /** What the back camera sees. It records video with sound, at most 720p. */
  CameraPreview: ComponentType<CameraPreviewProps>;
};
