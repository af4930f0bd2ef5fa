import { z } from 'zod';

import {
  cancelClosing,
  exportFile,
  fileRequest,
  privacyOf,
  scheduleClosing,
  startExport,
} from '../privacy';
import { type Call, notFound, Refusal, type Routes } from '../routes';

const recordsOf = (call: Call) => privacyOf(call.world, call.account());

const shownExport = ({ fileKey: _key, ...shown }: ReturnType<typeof recordsOf>['exports'][0]) =>
  shown;

export const privacyRoutes: Routes = {
  'GET /compliance/my-requests': (call) => {
    const limit = Number(call.query.limit ?? 50);
    return { data: recordsOf(call).requests.slice(0, limit) };
  },

  'POST /compliance/dsr': (call) => {
    const { requestType } = call.read(
      z.object({
        requestType: z.enum(['access', 'correction', 'erasure']),
        userMessage: z.string().max(1000).nullable(),
      }),
    );
    return { status: 201, data: fileRequest(recordsOf(call), requestType) };
  },

  'GET /compliance/my-pending-consents': (call) => ({ data: recordsOf(call).pendingConsents }),

  'POST /compliance/consent': (call) => {
    const records = recordsOf(call);
    const { consentType, version } = call.read(
      z.object({ consentType: z.string(), version: z.string(), granted: z.boolean() }),
    );
    const isMeant = (consent: (typeof records.pendingConsents)[0]) =>
      consent.consentType === consentType && consent.latestVersion === version;
    if (!records.pendingConsents.some(isMeant))
      throw new Refusal(409, 'not_pending', 'This version is not waiting for your answer.');
    records.pendingConsents = records.pendingConsents.filter((consent) => !isMeant(consent));
    return { data: null };
  },

  'GET /account/data-export': (call) => ({ data: recordsOf(call).exports.map(shownExport) }),

  'POST /account/data-export': (call) => {
    const { format } = call.read(z.object({ format: z.enum(['csv', 'json']) }));
    return { status: 201, data: startExport(call.world, recordsOf(call), format) };
  },

  'GET /account/data-export/:id/download-link': (call) => {
    const found = recordsOf(call).exports.find(({ id }) => id === call.params.id);
    if (!found?.downloadAvailable) throw notFound('File');
    return { data: { url: `/api/v1/account/data-export/${found.id}/file?key=${found.fileKey}` } };
  },

  'GET /account/data-export/:id/file': ({ world, params, query }) => ({
    file: exportFile(world, params.id, query.key),
  }),

  'GET /account/deletion/status': (call) => ({ data: recordsOf(call).closing }),

  'POST /account/deletion': (call) => {
    const { reason = null } = call.read(z.object({ reason: z.string().max(1000).optional() }));
    return { status: 201, data: scheduleClosing(call.world, call.account(), reason) };
  },

  'POST /account/deletion/cancel': (call) => {
    cancelClosing(recordsOf(call));
    return { data: null };
  },
};
