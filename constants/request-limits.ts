const MEGABYTE = 1024 * 1024;

/**
 * What a request may carry and when its work may be wanted, each number once. They hold until the service has named its
 * own (`useRequestConfig`); the local service keeps its own in `local-service/request-limits`.
 */
export const REQUEST_LIMITS = {
  maxPhotos: 6,
  photoMaxBytes: 10 * MEGABYTE,

  maxVideos: 1,
  videoMaxSeconds: 30,
  videoMaxBytes: 80 * MEGABYTE,

  voiceMaxSeconds: 60,
  /** A chat's are never longer than a request's either. */
  chatVoiceMaxSeconds: 60,
  voiceMaxBytes: 2 * MEGABYTE,

  /** Hours of the Manila clock, 0 to 24. */
  timeWindows: {
    morning: { start: 8, end: 12 },
    afternoon: { start: 12, end: 17 },
    evening: { start: 17, end: 21 },
  },
  /** How many days after today can be chosen. */
  preferredDaysAhead: 14,
  /** How much of today's window must be left for it to be chosen. */
  slotLeadMinutes: 60,
};

/** Hours of the Manila clock at which a visit of a set time may start; noon is kept free. */
export const START_TIMES = [
  '08:00',
  '09:00',
  '10:00',
  '11:00',
  '13:00',
  '14:00',
  '15:00',
  '16:00',
  '17:00',
] as const;
