import {
  DEFAULT_LEGAL_VALUES,
  fetchLegalValues,
  type LegalValues,
  toLegalValues,
} from '@/services/legal/legal-values.service';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();
const usual = DEFAULT_LEGAL_VALUES;

it.each<[string, unknown, Partial<LegalValues>]>([
  ['nothing', null, {}],
  ['no record', 'closed', {}],
  ['figures as texts', { reportWindowHours: '36', refunds: { over24h: '10' } }, {}],
  [
    'zero and fractions',
    { reportWindowHours: 0, ratingFloor: 3.25 },
    { reportWindowHours: 0, ratingFloor: 3.25 },
  ],
  ['an endless figure', { ratingFloor: Infinity }, {}],
  [
    'a part of a group',
    { refunds: { under30min: 5 } },
    { refunds: { ...usual.refunds, under30min: 5 } },
  ],
  ['groups of another kind', { refunds: null, retention: [7], company: 'Dalvenora' }, {}],
  ['empty names', { company: { legalName: '', tin: '' }, supportEmail: '' }, {}],
  [
    'a company',
    { company: { tin: ' 1 ', legalName: 'D Inc.' } },
    { company: { ...usual.company, tin: ' 1 ', legalName: 'D Inc.' } },
  ],
  ['no levels', { tierBonus: {} }, { tierBonus: {} }],
  [
    'odd levels',
    { tierBonus: { elite: '1', pro: 0.75, gold: -1 } },
    { tierBonus: { pro: 0.75, gold: -1 } },
  ],
  ['levels as a list', { tierBonus: [1] }, {}],
  ['unknown fields', { motto: 'hello' }, {}],
])('repairs each field by itself: %s', (_name, sent, differs) => {
  const values = toLegalValues(sent);
  expect(values).toEqual({ ...usual, ...differs });
  expect(toLegalValues(values)).toEqual(values);
});

it('has usual values for everything', () => {
  expect(usual).toMatchObject({
    reportWindowHours: 24,
    providerAnswerHours: 48,
    ratingMinReviews: 5,
  });
  expect(Object.values(usual.refunds)).toEqual([100, 100, 90, 80, 70, 50, 0]);
  expect(Object.values(usual.retention)).toEqual([30, 30, 90, 90, 365, 7, 14]);
  expect(usual.supportEmail).toMatch(/@/);
});

it('reads them signed out too, and lets a failure through', async () => {
  service.on('GET', '/api/v1/settings/legal-values', {});
  expect(await fetchLegalValues()).toEqual(usual);
  expect(service.calls[0]?.headers.authorization).toBeUndefined();
  service.on('GET', '/api/v1/settings/legal-values', { status: 500 });
  await expect(fetchLegalValues()).rejects.toMatchObject({ status: 500 });
});
