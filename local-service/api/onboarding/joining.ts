import type { Routes } from '../../routes';

/** What somebody who wants to become a Service Provider asks. */
export const joiningRoutes: Routes = {
  'GET /provider-invites/join-facts': () => ({
    data: {
      freeToJoin: true,
      monthlyFee: 0,
      commissionBasis: 'tier_rates',
      commissionPercent: { new: 15, verified: 12, pro: 10, elite: 8 },
      example: {
        jobCentavos: 100_000,
        commissionCentavos: 15_000,
        youKeepCentavos: 85_000,
        level: 'new',
      },
      autoConfirmHours: 24,
      payoutMethods: ['gcash', 'maya', 'bank'],
      paymentsOpen: true,
      documents: {
        required: ['A valid ID', 'A selfie'],
        optional: ['NBI clearance', 'Certificates'],
      },
    },
  }),

  'GET /provider-invites/open/:code': ({ params }) => ({
    data:
      params.code === 'P4H9T2'
        ? { valid: true, code: 'P4H9T2', firstName: 'Ramon' }
        : { valid: false },
  }),
};
