import { View } from 'react-native';

import type { VideoDetails, VideoPlayerProps } from '../../platform/video.types';

export type { VideoDetails, VideoPlayerProps };

/** What the phone can read about a video, by its link. A link that is missing can't be read. */
export const readableVideos = new Map<string, VideoDetails>();

afterEach(() => readableVideos.clear());

/** A test reports a failure with fireEvent(player, 'error'). */
export function VideoPlayer({ uri: _, ...view }: VideoPlayerProps) {
  return <View {...view} />;
}

export async function readVideoDetails(
  uri: string,
  signal: AbortSignal,
): Promise<VideoDetails | null> {
  return signal.aborted ? null : (readableVideos.get(uri) ?? null);
}
