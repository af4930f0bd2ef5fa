const MEGABYTE = 1024 * 1024;

/** What a request may carry and when its work may be wanted: told to the app with `GET /config`, and held to it here. */
export const REQUEST_LIMITS = {
  jobMedia: {
    maxPhotos: 6,
    photoMaxBytes: 10 * MEGABYTE,

    maxVideos: 1,
    videoMaxSeconds: 30,
    videoMaxBytes: 80 * MEGABYTE,

    voiceMaxSeconds: 60,
    voiceMaxBytes: 2 * MEGABYTE,

    /** Of all files together. */
    requestMaxTotalBytes: 100 * MEGABYTE,
  },

  /** Hours of the Manila clock, 0 to 24. */
  requestTimeWindows: {
    morning: { start: 8, end: 12 },
    afternoon: { start: 12, end: 17 },
    evening: { start: 17, end: 21 },
  },
  /** How many days after today can be chosen. */
  requestPreferredDaysAhead: 14,
  /** How much of today's window must be left for it to be chosen. */
  requestSlotLeadMinutes: 60,

  requestMaxOpenQuotes: 3,
  requestStillLookingMinutes: 30,
};
