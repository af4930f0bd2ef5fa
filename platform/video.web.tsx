import { View } from 'react-native';

import type { VideoDetails, VideoPlayerProps } from './video.types';

export function VideoPlayer({ uri, onError, accessibilityLabel, style, testID }: VideoPlayerProps) {
  return (
    <View style={style} testID={testID}>
      <video
        src={uri}
        controls
        playsInline
        preload="metadata"
        aria-label={accessibilityLabel}
        onError={onError}
        style={{ width: '100%', height: '100%', objectFit: 'contain' }}
      />
    </View>
  );
}

export function readVideoDetails(uri: string, signal: AbortSignal): Promise<VideoDetails | null> {
  if (signal.aborted) return Promise.resolve(null);
  return new Promise((resolve) => {
    const video = document.createElement('video');
    const settle = (details: VideoDetails | null) => {
      signal.removeEventListener('abort', giveUp);
      video.removeAttribute('src');
      video.load();
      resolve(details);
    };
    const giveUp = () => settle(null);
    const tell = () => {
      // A recording made in a browser knows its length only once its end has been looked at.
      if (video.duration === Infinity) {
        video.currentTime = Number.MAX_SAFE_INTEGER;
        return;
      }
      const { duration, videoWidth: width, videoHeight: height } = video;
      const tracks = width > 0 ? [{ width, height, isSupported: true }] : [];
      settle({ seconds: duration, tracks });
    };
    signal.addEventListener('abort', giveUp);
    video.muted = true;
    video.preload = 'metadata';
    video.onerror = giveUp;
    video.onloadedmetadata = tell;
    video.ondurationchange = () => {
      if (video.readyState > 0) tell();
    };
    video.src = uri;
  });
}
