import { z } from 'zod';

import {
  addEvents,
  CONSENT_VERSION,
  deleteAllRecordings,
  deleteRecording,
  feedbackOf,
  heldRecording,
  keepPart,
  keepScreenshot,
  needConsent,
  needSpace,
  readUpload,
  recordingFor,
  remainingSeconds,
  statusOf,
  summaryOf,
  uploadLimits,
} from '../feedback';
import { type Call, pageOf, Refusal, type Routes } from '../routes';

const language = z.enum(['en', 'tl', 'ceb', 'other']);
const area = z.enum(['customer', 'provider']);
const reviewer = {
  reviewerName: z.string().min(1).max(120).optional(),
  reviewerPhone: z.string().min(1).max(40).optional(),
  reviewerEmail: z.string().min(1).max(160).optional(),
};

const StartBody = z.strictObject({
  clientRecordingId: z.uuidv4(),
  area,
  consentVersion: z.string(),
  client: z.literal('apk'),
  appVersion: z.string().min(1),
  spokenLanguageHint: language.optional(),
  continuesRecordingId: z.string().optional(),
  ...reviewer,
});

const count = z.number().int().min(0);
const event = z.looseObject({ seq: count, t: z.number().min(0), kind: z.string() });
const interaction = event.extend({ visitSeq: count.nullable() });
const timelineEvent = z.union([
  z.strictObject({
    ...event.shape,
    kind: z.literal('screen'),
    area,
    route: z.string().max(200),
    routeQuery: z.string().optional(),
  }),
  z.strictObject({
    ...event.shape,
    kind: z.enum(['paused', 'resumed', 'app_hidden', 'app_visible', 'stopped']),
  }),
]);

const FinishBody = z.strictObject({
  endedReason: z.enum(['stopped', 'max_length', 'daily_limit', 'server_full', 'signed_out']),
  durationMs: count,
  partCount: count,
  screenshotCount: count.min(1).optional(),
});

const size = { w: count.min(1), h: count.min(1) };
const NoteBody = z.strictObject({
  clientNoteId: z.uuidv4(),
  area,
  route: z.string().max(200),
  routeQuery: z.string().optional(),
  text: z.string(),
  client: z.literal('apk'),
  appVersion: z.string().optional(),
  viewport: z.strictObject({ ...size, unit: z.literal('dp') }).optional(),
  screenshot: z.strictObject({ ...size, cropTopPx: count }).optional(),
  attachments: z.array(z.strictObject(size)).min(1).max(10).optional(),
  ...reviewer,
});
const SCREEN_PICTURE = 1;
const FIRST_ATTACHMENT = 10;

const recordsOf = (call: Call) => feedbackOf(call.world, call.account());
const recordingOf = (call: Call) => heldRecording(recordsOf(call), call.params.id);

const upload = (call: Call, kind: 'part' | 'screenshot') =>
  readUpload(
    call.body,
    call.headers['content-type'],
    call.headers[kind === 'part' ? 'x-part-sha256' : 'x-shot-sha256'],
    uploadLimits[kind],
  );

function milliseconds(call: Call, header: string, least: number): number {
  const value = Number(call.headers[header] ?? NaN);
  if (!Number.isInteger(value) || value < least)
    throw new Refusal(400, 'invalid_header', `${header} is missing.`);
  return value;
}

/** Spoken and written feedback of testers. */
export const feedbackRoutes: Routes = {
  'GET /feedback/voice/status': (call) => ({ data: statusOf(call.world, recordsOf(call)) }),

  'POST /feedback/voice/consent': (call) => {
    const { consentVersion } = call.read(z.object({ consentVersion: z.string() }));
    if (consentVersion !== CONSENT_VERSION)
      throw new Refusal(400, 'consent_version_outdated', 'The notice has changed. Read it again.');
    recordsOf(call).consentVersion = consentVersion;
    return { data: null };
  },

  'POST /feedback/voice/consent/withdraw': (call) => {
    call.read(z.object({ confirm: z.literal('withdraw') }));
    const records = recordsOf(call);
    records.consentVersion = null;
    return { data: { withdrawn: true, recordingsDeleted: deleteAllRecordings(records) } };
  },

  'PUT /feedback/voice/preferences': (call) => {
    const { spokenLanguage } = call.read(z.object({ spokenLanguage: language }));
    recordsOf(call).spokenLanguage = spokenLanguage;
    return { data: { spokenLanguage } };
  },

  'GET /feedback/voice/recordings': (call) => {
    const { items, meta } = pageOf(recordsOf(call).recordings, call.query);
    const { page, pageSize, total } = meta;
    return { data: { items: items.map(summaryOf), page, pageSize, total } };
  },

  'POST /feedback/voice/recordings': (call) => {
    const { world } = call;
    const records = recordsOf(call);
    const body = call.read(StartBody);
    if (!world.settings.voiceFeedback)
      throw new Refusal(403, 'voice_feedback_off', 'Voice feedback is switched off.');
    needConsent(records);
    const remainingSecondsToday = remainingSeconds(world, records);
    if (remainingSecondsToday === 0)
      throw new Refusal(429, 'daily_limit', "Today's recording time is used up.");
    needSpace(world);
    if (body.continuesRecordingId) heldRecording(records, body.continuesRecordingId);
    const { id } = recordingFor(records, body.clientRecordingId, { areas: [body.area] });
    const limitSeconds = world.settings.voiceMaxSeconds;
    return { status: 201, data: { id, limitSeconds, remainingSecondsToday } };
  },

  'PUT /feedback/voice/recordings/:id/parts/:index': (call) => {
    keepPart(call.world, recordsOf(call), recordingOf(call), Number(call.params.index), {
      ...upload(call, 'part'),
      startMs: milliseconds(call, 'x-part-start-ms', 0),
      durationMs: milliseconds(call, 'x-part-duration-ms', 1),
    });
    return { data: null };
  },

  'PUT /feedback/voice/recordings/:id/screenshots/:seq': (call) => {
    const picture = upload(call, 'screenshot');
    keepScreenshot(call.world, recordingOf(call), Number(call.params.seq), picture);
    return { data: null };
  },

  'DELETE /feedback/voice/recordings/:id/screenshots/:seq': (call) => {
    if (!recordingOf(call).screenshots.delete(Number(call.params.seq)))
      throw new Refusal(404, 'not_found', 'Screenshot not found.');
    return { data: null };
  },

  'POST /feedback/voice/recordings/:id/timeline': (call) => {
    const recording = recordingOf(call);
    const { events } = call.read(z.object({ events: z.array(timelineEvent).min(1).max(200) }));
    for (const one of events)
      if (one.kind === 'screen' && !recording.areas.includes(one.area))
        recording.areas.push(one.area);
    return { data: addEvents(recording.timeline, events, uploadLimits.timeline) };
  },

  'POST /feedback/voice/recordings/:id/events': (call) => {
    const { interactions } = recordingOf(call);
    const { events } = call.read(z.object({ events: z.array(interaction).min(1).max(200) }));
    return { data: addEvents(interactions, events, uploadLimits.interactions) };
  },

  'POST /feedback/voice/recordings/:id/finish': (call) => {
    recordingOf(call).finish = call.read(FinishBody);
    return { data: null };
  },

  'DELETE /feedback/voice/recordings/:id': (call) => {
    deleteRecording(recordingOf(call));
    return { data: null };
  },

  'POST /feedback/voice/recordings/delete-all': (call) => {
    call.read(z.object({ confirm: z.literal('delete-all') }));
    return { data: { deleted: deleteAllRecordings(recordsOf(call)) } };
  },

  'POST /feedback/voice/notes': (call) => {
    const records = recordsOf(call);
    const { clientNoteId, text, screenshot, attachments = [], ...note } = call.read(NoteBody);
    needConsent(records);
    const { id } = recordingFor(records, clientNoteId, {
      isNote: true,
      text,
      areas: [note.area],
      pictureNumbers: [
        ...(screenshot ? [SCREEN_PICTURE] : []),
        ...attachments.map((_, place) => FIRST_ATTACHMENT + place),
      ],
    });
    return { status: 201, data: { recordingId: id } };
  },
};
