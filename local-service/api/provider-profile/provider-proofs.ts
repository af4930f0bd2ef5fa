import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import { z } from 'zod';

import { manilaDay } from '../../manila';
import { clearanceStatus, readinessChecklist, workPhotosOf } from '../../readiness';
import { notFound, Refusal, removeFrom, type Routes } from '../../routes';
import { clearanceOf, trustOf } from '../../trust';
import { selfOf } from './provider-self';

const CertificationBody = z.object({
  name: z.string().min(1),
  issuingBody: z.string().optional(),
  certificateNumber: z.string().nullable(),
  issuedDate: z.string().nullable(),
  expiryDate: z.string().nullable(),
  certificateUrl: z.string().optional(),
});

/** The photos and papers by which a Service Provider shows what they can do. */
export const providerProofRoutes: Routes = {
  'GET /providers/me/portfolio': (call) => ({ data: selfOf(call).portfolio }),

  'POST /providers/me/portfolio': (call) => {
    const { customerConsentConfirmed: _, ...item } = call.read(
      z.object({
        imageUrl: z.string().min(1),
        mediaType: z.enum(['photo', 'video']),
        durationSeconds: z.number().optional(),
        caption: z.string().optional(),
        customerConsentConfirmed: z.literal(true),
      }),
    );
    const { portfolio } = selfOf(call);
    if (portfolio.some(({ imageUrl }) => imageUrl === item.imageUrl))
      throw new Refusal(409, 'WORK_EXISTS', 'This is in your portfolio already.');
    const stored = { id: randomUUID(), ...item };
    portfolio.push(stored);
    return { status: 201, data: stored };
  },

  'PATCH /providers/me/portfolio/:id': (call) => {
    const item = selfOf(call).portfolio.find(({ id }) => id === call.params.id);
    if (!item) throw notFound('Photo');
    item.caption = call.read(z.object({ caption: z.string() })).caption;
    return { data: item };
  },

  'DELETE /providers/me/portfolio/:id': (call) =>
    removeFrom(selfOf(call).portfolio, call.params.id, 'Photo'),

  'GET /providers/me/work-photos-status': (call) => ({ data: workPhotosOf(selfOf(call)) }),

  'GET /providers/me/readiness': (call) => ({ data: readinessChecklist(selfOf(call)) }),

  'GET /providers/me/nbi-status': (call) => ({
    data: clearanceStatus(selfOf(call).nbiExpiresOn),
  }),

  'GET /providers/me/trust': (call) => ({ data: trustOf(selfOf(call)) }),

  'POST /providers/me/clearances': (call) => {
    const provider = selfOf(call);
    const { kind, validUntil } = call.read(
      z.object({
        kind: z.enum(['nbi', 'police']),
        documentUrl: z.string().min(1),
        validUntil: z.iso.date(),
        referenceNumber: z.string().max(40).optional(),
      }),
    );
    if (clearanceOf(provider, kind).state === 'being_checked')
      throw new Refusal(409, 'CLEARANCE_BEING_CHECKED', 'We are still checking your last one.');
    if (validUntil < manilaDay())
      throw new Refusal(422, 'CLEARANCE_EXPIRED', 'This clearance has expired.');
    provider.clearances = {
      ...provider.clearances,
      [kind]: { state: 'being_checked', validUntil },
    };
    return { status: 201, data: trustOf(provider) };
  },

  'GET /providers/me/certifications': (call) => ({ data: selfOf(call).certifications }),

  'POST /providers/me/certifications': (call) => {
    const { certificateUrl, ...body } = call.read(CertificationBody);
    const { certifications } = selfOf(call);
    if (certifications.some((known) => isDeepStrictEqual({ ...known, ...body }, known)))
      throw new Refusal(409, 'CERTIFICATION_EXISTS', 'You have added this certification already.');
    const stored = {
      id: randomUUID(),
      ...body,
      isVerified: false,
      hasDocument: Boolean(certificateUrl),
    };
    certifications.push(stored);
    return { status: 201, data: stored };
  },

  'PATCH /providers/me/certifications/:id': (call) => {
    const known = selfOf(call).certifications.find(({ id }) => id === call.params.id);
    if (!known) throw notFound('Certificate');
    const { certificateUrl, ...body } = call.read(CertificationBody);
    Object.assign(known, body, {
      hasDocument: known.hasDocument || Boolean(certificateUrl),
      isVerified: false,
    });
    return { data: known };
  },

  'DELETE /providers/me/certifications/:id': (call) =>
    removeFrom(selfOf(call).certifications, call.params.id, 'Certificate'),
};
