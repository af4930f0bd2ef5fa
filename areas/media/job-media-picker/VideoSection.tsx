import { StyleSheet, Text } from 'react-native';

import { VIDEOS_FULL_COPY } from '@/areas/media/job-media-picker/copy';
import { MediaRow } from '@/areas/media/job-media-picker/MediaRow';
import type { AddingState } from '@/areas/media/job-media-picker/PhotoSection';
import type { MediaAdding } from '@/areas/media/job-media-picker/useMediaAdding';
import { VideoChoices } from '@/areas/media/job-media-picker/VideoChoices';
import { MediaButton } from '@/areas/media/MediaButton';
import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import { Video } from '@/components/icons';
import { obColors, obType } from '@/components/theme/original-blue';

type VideoSectionProps = {
  adding: MediaAdding;
  state: AddingState;
  uploads: JobMediaUploads;
  /** A request takes one video: it needs no number. */
  isOnlyVideo: boolean;
};

export function VideoSection({ adding, state, uploads, isOnlyVideo }: VideoSectionProps) {
  const videos = uploads.items.filter(({ kind }) => kind === 'video');
  return (
    <>
      {videos.map((item, index) => {
        const number = isOnlyVideo ? '' : ` ${index + 1}`;
        return (
          <MediaRow
            key={item.localId}
            icon={Video}
            item={item}
            uploads={uploads}
            noun={isOnlyVideo ? 'the job video' : `job video${number}`}
            title={`Video${number}`}
            spokenTitle={`Job video${number}`}
          />
        );
      })}
      <AddVideo adding={adding} state={state} />
    </>
  );
}

function AddVideo({ adding, state }: Pick<VideoSectionProps, 'adding' | 'state'>) {
  if (adding.videoRoom === 0) {
    return (
      <Text style={styles.full} testID="media-videos-full">
        {VIDEOS_FULL_COPY}
      </Text>
    );
  }
  if (adding.isChoosingVideo) {
    return (
      <VideoChoices
        {...state}
        onRecord={adding.recordVideo}
        onChoose={adding.chooseVideo}
        onClose={adding.closeVideoChoices}
      />
    );
  }
  return (
    <MediaButton
      accessibilityLabel="Add a job video"
      {...state}
      icon={Video}
      onPress={adding.openVideoChoices}
      title="Add video"
    />
  );
}

const styles = StyleSheet.create({ full: { ...obType.meta, color: obColors.inkBody } });
