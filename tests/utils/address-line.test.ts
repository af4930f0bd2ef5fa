import { addressLine } from '@/utils/address-line';

it.each([
  ['12 Rizal St,  cebu   CITY', '12 Rizal St,  cebu   CITY, Lahug, Cebu'],
  ['Near Cebu City Hall', 'Near Cebu City Hall, Lahug, Cebu City, Cebu'],
  [
    '88 Gorordo Avenue, Brgy. Lahug, Cebu City, Cebu',
    '88 Gorordo Avenue, Brgy. Lahug, Cebu City, Cebu',
  ],
  [' ', 'Lahug, Cebu City, Cebu'],
  [null, 'Lahug, Cebu City, Cebu'],
])('writes "%s" without naming a place twice', (typed, line) => {
  expect(addressLine(typed, 'Lahug', 'Cebu City', 'Cebu')).toBe(line);
});

it('knows a barangay by either way of writing it, and leaves out what is not known', () => {
  expect(addressLine('9 Mango Ave, Lahug', 'Brgy. Lahug', undefined, '')).toBe(
    '9 Mango Ave, Lahug',
  );
});
