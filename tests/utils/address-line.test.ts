import { addressLine } from '@/utils/address-line';

it.each([
  ['12 Rizal St,  cebu CITY,', '12 Rizal St, Lahug, cebu CITY, Cebu'],
  ['7 Mango Ave, Cebu City, Philippines', '7 Mango Ave, Lahug, Cebu City, Cebu, Philippines'],
  [
    '7 Mango Ave, Cebu City, 6000 Cebu, Philippines',
    '7 Mango Ave, Lahug, Cebu City, 6000 Cebu, Philippines',
  ],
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
  expect(addressLine('9 Mango Ave, Lahug,', undefined, 'Brgy. Lahug', '')).toBe(
    '9 Mango Ave, Lahug',
  );
});

it.each([
  // A barangay, its town and its province.
  ['5 Mabini St, Quezon', ['Quezon', 'Quezon', 'Quezon'], '5 Mabini St, Quezon, Quezon, Quezon'],
  // A street.
  ['12, Burgos, Poblacion', ['Poblacion', 'Burgos'], '12, Burgos, Poblacion, Burgos'],
  // A house.
  ['12, Rizal St', ['Barangay 12', 'Caloocan'], '12, Rizal St, Barangay 12, Caloocan'],
  ['7 Rizal St, Brgy.12', ['Barangay 12', 'Caloocan'], '7 Rizal St, Brgy.12, Caloocan'],
])('of "%s" it leaves out no place that only shares a name', (typed, places, line) => {
  expect(addressLine(typed, ...places)).toBe(line);
});
