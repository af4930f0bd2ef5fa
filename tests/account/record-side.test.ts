import { sideOn } from '@/services/account/record-side';

test.each([
  ['their own booking', 'provider', 'u1', 'customer'],
  ['a job', 'provider', 'u2', 'provider'],
  ['a record that names nobody', 'provider', null, null],
  ['the booking of a colleague who only books', 'customer', 'u2', 'customer'],
  ['the own booking of a team member', 'provider_staff', 'u1', null],
] as const)('%s', (_, role, customerId, side) => {
  expect(sideOn({ customerId }, { id: 'u1', role })).toBe(side);
});
