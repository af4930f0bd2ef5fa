import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';

import { linkBlob } from './blob-link';
import type { CameraPreviewProps } from './camera.types';

const TYPE = 'video/mp4';
const DEVICES: MediaStreamConstraints = {
  audio: true,
  video: { facingMode: 'environment', width: { max: 1280 }, height: { max: 720 } },
};

async function canOpen(devices: MediaStreamConstraints): Promise<boolean> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia(devices);
    stream.getTracks().forEach((track) => track.stop());
    return true;
  } catch (error) {
    if (error instanceof Error && error.name === 'NotAllowedError') return false;
    throw error;
  }
}

/** The browser asks when a device is first opened, so that is done here, for a moment. */
export const requestCameraPermission = () => canOpen({ video: true });
export const requestMicrophonePermission = () => canOpen({ audio: true });

export function CameraPreview({ ref, onReady, onError, style }: CameraPreviewProps) {
  const screen = useRef<HTMLVideoElement>(null);
  const stream = useRef<MediaStream | null>(null);
  const recorder = useRef<MediaRecorder | null>(null);
  const tellReady = useEffectEvent(onReady);
  const tellError = useEffectEvent(onError);

  useEffect(() => {
    let isShown = true;
    const close = (opened: MediaStream | null) =>
      opened?.getTracks().forEach((track) => track.stop());
    navigator.mediaDevices.getUserMedia(DEVICES).then(
      (opened) => {
        if (!isShown || !screen.current) {
          close(opened);
          return;
        }
        stream.current = opened;
        screen.current.srcObject = opened;
        tellReady();
      },
      () => tellError(),
    );
    return () => {
      isShown = false;
      if (recorder.current?.state === 'recording') recorder.current.stop();
      close(stream.current);
    };
  }, []);

  useImperativeHandle(
    ref,
    () => ({
      record: ({ maxSeconds, maxBytes }) =>
        new Promise((resolve, reject) => {
          if (!stream.current) {
            resolve(null);
            return;
          }
          const recording = new MediaRecorder(stream.current, { mimeType: TYPE });
          recorder.current = recording;
          const pieces: Blob[] = [];
          let size = 0;
          const timer = setTimeout(() => recording.stop(), maxSeconds * 1000);
          recording.ondataavailable = ({ data }) => {
            pieces.push(data);
            size += data.size;
            if (size >= maxBytes && recording.state === 'recording') recording.stop();
          };
          recording.onerror = () => reject(new Error('The camera stopped.'));
          recording.onstop = () => {
            clearTimeout(timer);
            resolve(linkBlob(new Blob(pieces, { type: TYPE }), 'camera-recording.mp4'));
          };
          recording.start(1000);
        }),
      stop: () => {
        if (recorder.current?.state === 'recording') recorder.current.stop();
      },
    }),
    [],
  );

  return (
    <View style={style}>
      <video
        ref={screen}
        autoPlay
        muted
        playsInline
        style={{ width: '100%', height: '100%', objectFit: 'cover' }}
      />
    </View>
  );
}
