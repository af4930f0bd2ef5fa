import type { PortfolioItem } from '@/services/provider/provider-self.types';
import { counted, formatClock } from '@/utils/duration-format';

export type WorkMedia = 'photo' | 'video';

export const isVideo = ({ mediaType }: Pick<PortfolioItem, 'mediaType'>) => mediaType === 'video';

/** What is said of each kind while it is added. */
export const MEDIA_WORDS = {
  photo: {
    formTitle: 'Add a photo',
    toPick: {
      title: 'Tap to add photo',
      hint: 'Camera or photo library',
      spoken: 'Choose a work photo from camera or photo library',
    },
    consent: 'Do you have written consent from the customer to use this photo?',
    uploadFailed: 'Could not save photo.',
    added: 'Portfolio photo added.',
  },
  video: {
    formTitle: 'Add a video',
    toPick: {
      title: 'Tap to add work video',
      hint: 'MP4, MOV or WebM up to 30 MB',
      spoken: 'Choose a work video from your library',
    },
    consent: 'Do you have written consent from the customer to use this work video?',
    uploadFailed: 'Could not save video.',
    added: 'Work video added.',
  },
} as const;

/** How much there is, as it is read and as it is spoken. */
export function portfolioSummary(items: readonly PortfolioItem[]) {
  const videoCount = items.filter(isVideo).length;
  const photoCount = items.length - videoCount;
  const photos = counted(photoCount, 'photo');
  const videos = videoCount > 0 ? counted(videoCount, 'video') : null;
  return {
    photoCount,
    line: `${photos} · Visible to customers`,
    /** Customers see no videos yet. */
    videos,
    spoken: [photos.replace(' ', ' public work '), videos].filter(Boolean).join(', '),
  };
}

/** What a screen reader calls an item, on its picture and on its buttons. */
export function itemWords(item: PortfolioItem) {
  const { caption } = item;
  const noun = isVideo(item) ? 'work video' : 'work photo';
  const pictured = isVideo(item) ? 'Work video' : 'Portfolio photo';
  return {
    picture: caption ? `${pictured}: ${caption}` : `Portfolio ${noun}`,
    name: caption || `portfolio ${noun}`,
  };
}

const isLength = (value: unknown): value is number => Number.isFinite(value) && Number(value) > 0;

/** "1:05"; empty where the length isn't known. */
export const formatVideoDuration = (seconds: number | null | undefined): string =>
  isLength(seconds) ? formatClock(seconds * 1000) : '';

const LONGEST_SECONDS = 300;
/** Some pickers count in seconds. No video that the service takes is longer than this many. */
const MOST_LIKELY_SECONDS = 600;

/** The length of a picked video in whole seconds. */
export function normalizePickedDurationSeconds(value: number | null | undefined): number | null {
  if (!isLength(value)) return null;
  const seconds = Math.round(value > MOST_LIKELY_SECONDS ? value / 1000 : value);
  return Math.min(Math.max(seconds, 1), LONGEST_SECONDS);
}
