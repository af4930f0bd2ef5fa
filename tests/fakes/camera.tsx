import { act } from '@testing-library/react-native';
import { useEffect, useImperativeHandle } from 'react';
import { View } from 'react-native';

import type { CameraFacility, CameraHandle, CameraPreviewProps } from '../../platform/camera.types';
import { phoneFiles } from './files';
import { readableVideos } from './video';

export type { CameraFacility, CameraHandle, CameraPreviewProps };

const STANDARD = {
  cameraAllowed: true as boolean | Promise<boolean>,
  microphoneAllowed: true as boolean | Promise<boolean>,
  /** What happens when the camera is shown. */
  start: 'ready' as 'ready' | 'error' | 'silence',
  width: 1280,
  height: 720,
};

export const phoneCamera = { ...STANDARD };

type Running = { maxSeconds: number; maxBytes: number; startedAt: number; end: () => void };

let running: Running | null = null;
let count = 0;

afterEach(() => {
  Object.assign(phoneCamera, STANDARD);
  running = null;
});

export const runningVideo = (): Running | null => running;

/** The camera reaches one of its limits. */
export const endVideo = () => act(async () => running?.end());

export const isCameraRecording = (uri: string): boolean =>
  /^file:\/\/\/cache\/Camera\/[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}\.mp4$/i.test(uri);

function CameraPreview({ ref, onReady, onError, style }: CameraPreviewProps) {
  useImperativeHandle(
    ref,
    () => ({
      record: (limits) =>
        new Promise((resolve) => {
          const startedAt = Date.now();
          const end = () => {
            running = null;
            count += 1;
            const id = String(count).padStart(12, '0');
            const uri = `file:///cache/Camera/00000000-0000-4000-8000-${id}.mp4`;
            const { width, height } = phoneCamera;
            phoneFiles.set(uri, new Uint8Array(1000));
            readableVideos.set(uri, {
              seconds: Math.max(1, (Date.now() - startedAt) / 1000),
              tracks: [{ width, height, isSupported: true }],
            });
            resolve(uri);
          };
          running = { ...limits, startedAt, end };
        }),
      stop: () => running?.end(),
    }),
    [],
  );
  useEffect(() => {
    if (phoneCamera.start === 'ready') onReady();
    if (phoneCamera.start === 'error') onError();
    // eslint-disable-next-line react-hooks/exhaustive-deps -- once, as the camera itself does
  }, []);
  return <View testID="camera-preview" style={style} />;
}

export async function loadCamera(): Promise<CameraFacility> {
  return {
    requestCameraPermission: async () => phoneCamera.cameraAllowed,
    requestMicrophonePermission: async () => phoneCamera.microphoneAllowed,
    CameraPreview,
  };
}
