import { useQuery } from '@tanstack/react-query';

import { REQUEST_LIMITS } from '@/constants/request-limits';
import { clientConfigQuery } from '@/hooks/useClientConfig';
import { platformConfig } from '@/services/config/platform-config';
import { ACCEPTED_MIME, DEFAULT_VIDEO_MIME_TYPES } from '@/services/media/media-types';
import { parseTimeWindowTable, type TimeWindowTable } from '@/services/requests/time-windows';
import { fieldsOf } from '@/utils/records';

/** The limits and switches of requests and quotes. */
export type RequestConfig = {
  requestMaxOpenQuotes: number;
  requestMaxRounds: number;
  requestShowDeclinedAmount: boolean;
  requestProviderPollSeconds: number;
  requestStillLookingMinutes: number;
  requestThreadsEnabled: boolean;
  jobMedia: {
    maxVideos: number;
    maxPhotos: number;
    photoMaxBytes: number;
    videoMaxSeconds: number;
    videoMaxBytes: number;
    /** Empty when no video is accepted. */
    videoMimeTypes: readonly string[];
    voiceMaxSeconds: number;
    chatVoiceMaxSeconds: number;
    voiceMaxBytes: number;
    /** Null when the total has no limit. */
    requestMaxTotalBytes: number | null;
  };
  requestTimeWindows: TimeWindowTable;
  requestPreferredDaysAhead: number;
  requestSlotLeadMinutes: number;
  requestAsapAnyHour: boolean;
  requestAsapHours: number;
  /** Centavos. */
  minimumQuoteAmount: number;
};

/** Reads the service's record. A value outside its range counts as missing, and is not pulled to the nearest limit. */
export function resolveRequestConfig(record?: unknown): RequestConfig {
  const config = fieldsOf(record);
  const media = fieldsOf(config.jobMedia);
  const voiceSeconds = wholeFrom(1, media.voiceMaxSeconds) ?? REQUEST_LIMITS.voiceMaxSeconds;
  return {
    requestMaxOpenQuotes: wholeFrom(1, config.requestMaxOpenQuotes) ?? 1,
    requestMaxRounds: wholeFrom(1, config.requestMaxRounds) ?? 3,
    requestShowDeclinedAmount: flag(config.requestShowDeclinedAmount, false),
    requestProviderPollSeconds: wholeFrom(1, config.requestProviderPollSeconds) ?? 30,
    requestStillLookingMinutes: wholeFrom(1, config.requestStillLookingMinutes) ?? 30,
    requestThreadsEnabled: flag(config.requestThreadsEnabled, true),
    jobMedia: {
      maxVideos: wholeFrom(0, media.maxVideos) ?? REQUEST_LIMITS.maxVideos,
      maxPhotos: wholeFrom(0, media.maxPhotos) ?? REQUEST_LIMITS.maxPhotos,
      photoMaxBytes: wholeFrom(1, media.photoMaxBytes) ?? REQUEST_LIMITS.photoMaxBytes,
      videoMaxSeconds: wholeFrom(1, media.videoMaxSeconds) ?? REQUEST_LIMITS.videoMaxSeconds,
      videoMaxBytes: wholeFrom(1, media.videoMaxBytes) ?? REQUEST_LIMITS.videoMaxBytes,
      videoMimeTypes: videoTypes(media.videoMimeTypes),
      voiceMaxSeconds: wholeFrom(1, media.requestVoiceMaxSeconds) ?? voiceSeconds,
      chatVoiceMaxSeconds:
        wholeFrom(1, media.chatVoiceMaxSeconds) ??
        Math.min(REQUEST_LIMITS.chatVoiceMaxSeconds, voiceSeconds),
      voiceMaxBytes: wholeFrom(1, media.voiceMaxBytes) ?? REQUEST_LIMITS.voiceMaxBytes,
      requestMaxTotalBytes: wholeFrom(1, media.requestMaxTotalBytes),
    },
    requestTimeWindows:
      parseTimeWindowTable(config.requestTimeWindows) ?? REQUEST_LIMITS.timeWindows,
    requestPreferredDaysAhead:
      wholeFrom(1, config.requestPreferredDaysAhead, 30) ?? REQUEST_LIMITS.preferredDaysAhead,
    requestSlotLeadMinutes:
      wholeFrom(1, config.requestSlotLeadMinutes) ?? REQUEST_LIMITS.slotLeadMinutes,
    requestAsapAnyHour: flag(config.requestAsapAnyHour, true),
    requestAsapHours:
      typeof config.requestAsapHours === 'number' &&
      Number.isFinite(config.requestAsapHours) &&
      config.requestAsapHours > 0
        ? config.requestAsapHours
        : 4,
    minimumQuoteAmount:
      wholeFrom(10000, config.minimumQuoteAmount, 1000000) ?? platformConfig.minimumQuoteAmount,
  };
}

export const REQUEST_CONFIG_DEFAULTS = resolveRequestConfig();

export function useRequestConfig(): RequestConfig {
  return useRequestConfigState().config;
}

/** `settled` tells a form that the values will not change under its first steps. */
export function useRequestConfigState(): { config: RequestConfig; settled: boolean } {
  const { data, isFetched } = useQuery({ ...clientConfigQuery, select: resolveRequestConfig });
  return { config: data ?? REQUEST_CONFIG_DEFAULTS, settled: isFetched || data !== undefined };
}

function wholeFrom(least: number, value: unknown, most = Infinity): number | null {
  return typeof value === 'number' && Number.isInteger(value) && value >= least && value <= most
    ? value
    : null;
}

function flag(value: unknown, fallback: boolean): boolean {
  return typeof value === 'boolean' ? value : fallback;
}

function videoTypes(value: unknown): readonly string[] {
  if (value === undefined) return DEFAULT_VIDEO_MIME_TYPES;
  return Array.isArray(value) ? ACCEPTED_MIME.video.filter((type) => value.includes(type)) : [];
}
