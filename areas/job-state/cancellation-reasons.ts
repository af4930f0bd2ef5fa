import { codeWords } from '@/utils/code-words';

type Words = { customer: string; provider: string };

/** What the app gives as the reason when a customer reports that nobody came. */
export const NOBODY_CAME = 'Service Provider did not arrive';

const PROVIDER_NO_SHOW: Words = {
  customer: 'The Service Provider did not come.',
  provider: 'The customer reported that you did not come.',
};

/** By the code of the service. What a person wrote has no row here. */
const REASONS: ReadonlyMap<string, Words> = new Map([
  [
    'expired_no_provider',
    {
      customer: 'No Service Provider sent a quote in time.',
      provider: 'Nobody sent a quote in time.',
    },
  ],
  [
    'no_provider_available',
    {
      customer: 'No Service Provider was available for this request.',
      provider: 'No Service Provider was available for this request.',
    },
  ],
  [
    'unpaid_by_job_time',
    {
      customer: 'The booking was not paid before the job time.',
      provider: 'The customer did not pay before the job time.',
    },
  ],
  [
    'changed_by_customer',
    {
      customer: 'You cancelled this request to change it.',
      provider: 'The customer cancelled this request to change it.',
    },
  ],
  ['provider_no_show', PROVIDER_NO_SHOW],
  [NOBODY_CAME, PROVIDER_NO_SHOW],
]);

type MaybeText = string | null | undefined;

const wordsFor = (reason: MaybeText) => REASONS.get(reason?.trim() ?? '');

/** The reason as the customer reads it; null for one that has no words of its own. */
export const customerReason = (reason: MaybeText): string | null =>
  wordsFor(reason)?.customer ?? null;

export const isNoShowOfProvider = (reason: MaybeText): boolean =>
  wordsFor(reason) === PROVIDER_NO_SHOW;

const CODE = /^[a-z]+(_[a-z]+)+$/;

/** The reason as the Service Provider reads it, which may be somebody's own words. */
export function providerReason(reason: MaybeText): string | null {
  const own = reason?.trim() || null;
  return wordsFor(reason)?.provider ?? (own && CODE.test(own) ? codeWords(own) : own);
}
