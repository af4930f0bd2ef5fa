import { checkRequest } from '@/areas/requests/request-form/checks';
import { EMPTY_REQUEST_FIELDS } from '@/areas/requests/request-form/fields';

type Filled = Parameters<typeof checkRequest>[0];

const required = { fieldKey: 'units', fieldType: 'number', isRequired: true };
const asking = (more: object = {}) =>
  ({ questions: [required], isReady: true, ...more }) as unknown as Filled['jobType'];
const files = (...statuses: string[]) =>
  ({
    items: statuses.map((status) => ({ status })),
    hasFailed: statuses.includes('failed'),
  }) as unknown as Filled['uploads'];

const fields = { ...EMPTY_REQUEST_FIELDS, description: 'The aircon drips on the bed' };
const whole: Filled = {
  categoryId: 'c1',
  fields: { ...fields, intakeAnswers: { units: 2 } },
  jobType: asking(),
  uploads: files(),
  isSlotOffered: true,
  isPlaceDone: true,
};
const noWords = { ...whole.fields, description: 'Drips' };

it.each<[string, Partial<Filled>, string[]]>([
  ['is whole', {}, []],
  ['has no words but an answer', { fields: noWords }, []],
  ['has no words but a photo', { fields: noWords, uploads: files('staged') }, []],
  ['has nothing to go by', { fields: noWords, jobType: asking({ questions: [] }) }, ['group']],
  ['has a photo that failed', { uploads: files('stored', 'failed') }, ['group']],
  ['sends failed photos again', { uploads: files('failed'), retriesFailed: true }, []],
  ['lacks an answer', { fields }, ['questions']],
  ['waits for its questions', { jobType: asking({ isReady: false }) }, ['questions']],
  [
    'lacks the rest',
    {
      categoryId: null,
      fields: { ...whole.fields, budgetMin: '0' },
      isSlotOffered: false,
      isPlaceDone: false,
    },
    ['service', 'when', 'budget', 'where'],
  ],
])('a request that %s', (_, changes, problems) => {
  expect(checkRequest({ ...whole, ...changes }).problems).toEqual(problems);
});
