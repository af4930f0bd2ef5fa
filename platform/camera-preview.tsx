import { Camera, CameraView } from 'expo-camera';
import { useImperativeHandle, useRef } from 'react';

import type { CameraPreviewProps } from './camera.types';

export const requestCameraPermission = async (): Promise<boolean> =>
  (await Camera.requestCameraPermissionsAsync()).granted;

export const requestMicrophonePermission = async (): Promise<boolean> =>
  (await Camera.requestMicrophonePermissionsAsync()).granted;

export function CameraPreview({ ref, onReady, onError, style }: CameraPreviewProps) {
  const camera = useRef<CameraView>(null);
  useImperativeHandle(
    ref,
    () => ({
      record: async ({ maxSeconds, maxBytes }) => {
        const limits = { maxDuration: maxSeconds, maxFileSize: maxBytes };
        return (await camera.current?.recordAsync(limits))?.uri ?? null;
      },
      stop: () => camera.current?.stopRecording(),
    }),
    [],
  );
  return (
    <CameraView
      ref={camera}
      facing="back"
      mode="video"
      videoQuality="720p"
      mute={false}
      onCameraReady={onReady}
      onMountError={onError}
      style={style}
    />
  );
}
