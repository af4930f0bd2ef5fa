import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import { ACCEPTED_TYPES, bytesOf, itemOf, type MediaRecord, urlOf } from '../../media';
import { type FormPart, readForm } from '../../multipart';
import { REQUEST_LIMITS } from '../../request-limits';
import { type Call, notFound, Refusal, type Routes } from '../../routes';
import { userOf } from '../../sessions';
import { bookingOf } from '../requests';

const { photoMaxBytes, videoMaxBytes, voiceMaxBytes, videoMaxSeconds, voiceMaxSeconds } =
  REQUEST_LIMITS.jobMedia;
const LARGEST = { photo: photoMaxBytes, video: videoMaxBytes, voice: voiceMaxBytes };
const LONGEST_SECONDS = { photo: 0, video: videoMaxSeconds, voice: voiceMaxSeconds };
/** Recorders run a little over. */
const OVERRUN_MS = 500;
const MOST_OPEN_UPLOADS = 30;

const chunkCount = ({ totalBytes, chunkBytes }: MediaRecord) => Math.ceil(totalBytes / chunkBytes);

const stateOf = (media: MediaRecord) => ({
  id: media.id,
  status: media.status,
  totalChunks: chunkCount(media),
  chunkBytes: media.chunkBytes,
  nextIndex: media.chunks.length,
});

function uploadOf(call: Call): MediaRecord {
  const media = call.world.media.get(call.params.id ?? '');
  if (!media || media.accountId !== call.account().id) throw notFound('Upload');
  return media;
}

/** Keeps a file of a form and gives the link to it. */
export function keepFile(call: Call, part: FormPart): string {
  const name = `${randomUUID()}.${part.type.split('/')[1] ?? 'bin'}`;
  call.world.files.set(name, { bytes: part.bytes, type: part.type });
  return `${call.origin}/api/v1/files/${name}`;
}

export function filesOf(call: Call, name: string, types: string[]): FormPart[] {
  const parts = readForm(call.body, call.headers['content-type']).filter(
    (part) => part.name === name,
  );
  if (parts.length === 0) throw new Refusal(400, 'file_missing', 'Choose a file first.');
  if (parts.some((part) => !types.includes(part.type))) {
    throw new Refusal(415, 'unsupported_type', 'This type is not supported.');
  }
  return parts;
}

export const mediaRoutes: Routes = {
  'POST /job-media': (call) => {
    const { world } = call;
    const accountId = call.account().id;
    const asked = call.read(
      z.object({
        purpose: z.enum(['job_request', 'chat']),
        conversationId: z.string().optional(),
        kind: z.enum(['photo', 'video', 'voice']),
        mime: z.string(),
        totalBytes: z.number().int().positive(),
        clientUploadId: z.uuid(),
        durationMs: z.number().int().optional(),
      }),
    );
    const mine = [...world.media.values()].filter((media) => media.accountId === accountId);
    const known = mine.find((media) => media.clientUploadId === asked.clientUploadId);
    if (known && known.totalBytes !== asked.totalBytes) {
      throw new Refusal(409, 'client_upload_id_reused', 'Remove this file and add it again.');
    }
    if (known) return { data: stateOf(known) };
    if (!ACCEPTED_TYPES[asked.kind].includes(asked.mime)) {
      throw new Refusal(415, 'type_not_allowed', 'This type is not supported.');
    }
    if (asked.totalBytes > LARGEST[asked.kind])
      throw new Refusal(413, 'too_large', 'This file is too large.');
    if ((asked.durationMs ?? 0) > LONGEST_SECONDS[asked.kind] * 1000 + OVERRUN_MS)
      throw new Refusal(422, 'too_long', 'This recording is too long.');
    if (mine.filter((media) => media.status === 'uploading').length >= MOST_OPEN_UPLOADS) {
      throw new Refusal(429, 'job_media_quota', 'Too many files are still being added.');
    }
    const media: MediaRecord = {
      ...asked,
      id: randomUUID(),
      accountId,
      conversationId: asked.conversationId ?? null,
      durationMs: asked.durationMs ?? null,
      chunkBytes: world.settings.chunkBytes,
      chunks: [],
      status: 'uploading',
    };
    world.media.set(media.id, media);
    return { status: 201, data: stateOf(media) };
  },

  'PUT /job-media/:id/chunks/:index': (call) => {
    const media = uploadOf(call);
    if (media.status !== 'uploading')
      throw new Refusal(409, 'not_uploading', 'This file is complete.');
    const index = Number(call.params.index);
    const nextIndex = media.chunks.length;
    if (index !== nextIndex) {
      throw new Refusal(409, 'chunk_out_of_order', 'Another part is needed first.', { nextIndex });
    }
    const length = Math.min(media.chunkBytes, media.totalBytes - index * media.chunkBytes);
    if (!Buffer.isBuffer(call.body) || call.body.length !== length) {
      throw new Refusal(400, 'chunk_length_mismatch', 'This part is not complete.');
    }
    media.chunks.push(call.body);
    return { data: { nextIndex: nextIndex + 1 } };
  },

  'POST /job-media/:id/complete': (call) => {
    const media = uploadOf(call);
    const nextIndex = media.chunks.length;
    if (nextIndex < chunkCount(media)) {
      throw new Refusal(409, 'upload_incomplete', 'Parts are missing.', { nextIndex });
    }
    if (media.status === 'uploading') media.status = 'stored';
    return { data: itemOf(media) };
  },

  'GET /job-media/:id': (call) => ({ data: stateOf(uploadOf(call)) }),

  'DELETE /job-media/:id': (call) => {
    const media = uploadOf(call);
    if (media.status === 'attached')
      throw new Refusal(409, 'attached', 'This file belongs to a request.');
    call.world.media.delete(media.id);
    return { data: { removed: true } };
  },

  'GET /job-media/booking/:id': (call) => {
    const { id } = call.account();
    const booking = call.world.bookings.get(call.params.id ?? '');
    const invited = booking?.invited.some(({ providerId }) =>
      call.world.providers.some((provider) => provider.id === providerId && provider.userId === id),
    );
    const { mediaIds } = booking && invited ? booking : bookingOf(call);
    const items = mediaIds.flatMap((mediaId) => call.world.media.get(mediaId) ?? []);
    return { data: { items: items.map(itemOf), legacyPhotos: [] } };
  },

  'GET /job-media/:id/url': (call) => {
    call.account();
    const media = call.world.media.get(call.params.id ?? '');
    if (!media) throw notFound('File');
    return {
      data: { url: urlOf(media), expiresAt: new Date(Date.now() + 60 * 60_000).toISOString() },
    };
  },

  'GET /job-media/:id/file': ({ world, params }) => {
    const media = world.media.get(params.id ?? '');
    if (!media || media.status === 'uploading') throw notFound('File');
    return { file: { bytes: bytesOf(media), type: media.mime } };
  },

  'POST /uploads': (call) => {
    const account = call.account();
    const context = readForm(call.body, call.headers['content-type']).find(
      (part) => part.name === 'context',
    );
    // The papers of an application get no link: they are for its reviewers.
    const isPrivate = context?.bytes.toString() === 'onboarding';
    return {
      data: filesOf(call, 'files', ACCEPTED_TYPES.photo).map((part) => {
        const url = keepFile(call, part);
        return { url: isPrivate ? `onboarding/${account.id}/${url.split('/').pop()}` : url };
      }),
    };
  },

  'POST /uploads/portfolio-video': (call) => {
    call.account();
    const [video] = filesOf(call, 'video', ACCEPTED_TYPES.video);
    return { data: { url: video && keepFile(call, video) } };
  },

  'POST /account/avatar': (call) => {
    const account = call.account();
    const [photo] = filesOf(call, 'avatar', ACCEPTED_TYPES.photo);
    if (photo) account.avatarUrl = keepFile(call, photo);
    return { data: userOf(account) };
  },

  'DELETE /account/avatar': (call) => {
    const account = call.account();
    account.avatarUrl = null;
    return { data: userOf(account) };
  },

  'GET /files/:name': ({ world, params }) => {
    const file = world.files.get(params.name ?? '');
    if (!file) throw notFound('File');
    return { file };
  },
};
