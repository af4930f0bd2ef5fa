import { createVideoPlayer, useVideoPlayer, type VideoPlayerStatus, VideoView } from 'expo-video';
import { useEffect, useEffectEvent } from 'react';

import type { VideoDetails, VideoPlayerProps } from './video.types';

/** A video with the system's own controls, fitted into its box. */
export function VideoPlayer({ uri, onError, ...view }: VideoPlayerProps) {
  const player = useVideoPlayer(uri);
  const hear = useEffectEvent((status: VideoPlayerStatus) => {
    if (status === 'error') onError?.();
  });
  useEffect(() => {
    hear(player.status);
    const listening = player.addListener('statusChange', ({ status }) => hear(status));
    return () => listening.remove();
  }, [player]);
  return <VideoView {...view} player={player} contentFit="contain" nativeControls />;
}

/** What a file says about itself, or null when it can't be read before the signal gives up. */
export function readVideoDetails(uri: string, signal: AbortSignal): Promise<VideoDetails | null> {
  if (signal.aborted) return Promise.resolve(null);
  return new Promise((resolve) => {
    const player = createVideoPlayer(null);
    const listening: { remove: () => void }[] = [];
    const settle = (details: VideoDetails | null) => {
      signal.removeEventListener('abort', giveUp);
      for (const listener of listening.splice(0)) listener.remove();
      try {
        player.release();
      } catch {
        // It was released with the app's own end.
      }
      resolve(details);
    };
    const giveUp = () => settle(null);
    signal.addEventListener('abort', giveUp);

    player.muted = true;
    player.audioMixingMode = 'mixWithOthers';
    player.allowsExternalPlayback = false;
    player.staysActiveInBackground = false;
    player.showNowPlayingNotification = false;
    player.pause();
    listening.push(
      player.addListener('sourceLoad', ({ videoSource, duration, availableVideoTracks }) => {
        const loaded = typeof videoSource === 'object' ? videoSource?.uri : videoSource;
        if (loaded !== uri) return;
        settle({
          seconds: duration,
          tracks: availableVideoTracks.map(({ size, isSupported }) => ({ ...size, isSupported })),
        });
      }),
      player.addListener('statusChange', ({ status }) => {
        if (status === 'error') giveUp();
      }),
    );
    player.replaceAsync({ uri, useCaching: false }).catch(giveUp);
  });
}
