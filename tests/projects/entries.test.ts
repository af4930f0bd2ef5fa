import {
  milestoneDetails,
  milestoneEntry,
  projectDetails,
  projectEntry,
  readAdvisoryAmount,
  readTargetDate,
} from '@/areas/plans/projects/entries';
import {
  milestoneSummary,
  planningTitle,
  projectStatus,
  projectSummary,
} from '@/areas/plans/projects/project-words';
import { milestoneRecord, projectRecord } from '@/services/projects/projects.types';

const project = (fields: object) => projectRecord().parse({ id: 'p1', ...fields });
const milestone = (fields: object) => milestoneRecord().parse({ id: 'm1', ...fields });

test.each([
  ['20000000', 2_000_000_000],
  ['20000000.01', 'unusable'],
  ['-1', 'unusable'],
  ['1,000', 'unusable'],
  ['0x10', 'unusable'],
  ['.', 'unusable'],
  [' 1500.5 ', 150_050],
  ['19.99', 1999],
  ['0', 0],
  ['   ', null],
])('the amount "%s" is %p', (typed, centavos) => {
  expect(readAdvisoryAmount(typed)).toBe(centavos);
});

test.each([
  ['1/3/2025', '2025-03-01'],
  [' 2025-03-01 ', '2025-03-01'],
  ['31/02/2025', 'unusable'],
  ['2025-13-01', 'unusable'],
  ['', null],
])('the target date "%s" is %p', (typed, day) => {
  expect(readTargetDate(typed)).toBe(day);
});

test('a form that is opened and saved unchanged sends what was stored', () => {
  const stored = { title: 'Roof', estimatedTotal: 150_050 };
  expect(projectEntry(project(stored)).budget).toBe('1500.5');
  expect(projectDetails(projectEntry(project(stored)))).toMatchObject(stored);
  const paint = { title: 'Paint', amount: 0, targetDate: '2025-03-01' };
  expect(milestoneEntry(milestone(paint))).toMatchObject({ budget: '0', targetDate: '01/03/2025' });
  expect(milestoneDetails(milestoneEntry(milestone(paint)))).toMatchObject(paint);
  const oddDay = milestoneEntry(milestone({ title: 'Paint', targetDate: 'in spring' }));
  expect(oddDay.targetDate).toBe('in spring');
  expect(milestoneDetails(oddDay)).toBeNull();
});

test.each([
  [{}, 'No estimate yet'],
  [{ estimatedTotal: 0 }, 'Est. ₱0.00'],
  [{ city: 'Cebu City' }, 'Cebu City'],
  [{ city: 'Cebu City', estimatedTotal: 250_000 }, 'Cebu City · Est. ₱2,500.00'],
])('a card of %p says "%s"', (fields, words) => {
  expect(projectSummary(project(fields))).toBe(words);
});

test.each([
  [{ status: 'pending' }, 'Pending'],
  [{ status: 'in_progress', amount: 0 }, 'In progress · ₱0.00'],
  [{ status: 'pending', targetDate: '2025-03-01' }, 'Pending · by Mar 1, 2025'],
  [{ status: 'pending', targetDate: 'in spring' }, 'Pending · by in spring'],
  [{ status: 'waiting_for_parts' }, 'Waiting for parts'],
])('a milestone of %p says "%s"', (fields, words) => {
  expect(milestoneSummary(milestone(fields))).toBe(words);
});

test('one status reads in its own way on the card and on the page', () => {
  const held = project({ status: 'on_hold' });
  expect([projectStatus(held).label, planningTitle(held)]).toEqual([
    'On hold',
    'Planning Only · On Hold',
  ]);
});
