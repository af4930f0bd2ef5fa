import { homePanelWidth, phoneTileColumns } from '@/areas/home/home-layout';
import {
  homeActiveSeeAllLabel,
  homeAddressSpoken,
  homeGreeting,
  homeNotOpenLine,
  homeSearchPrompt,
  homeStoryBody,
  sukiTierLabel,
} from '@/constants/home-copy';

test.each([
  ['  Liza ', 'Hi, Liza'],
  [' Test Account ', 'Hi there'],
  ['TEST-1', 'Hi there'],
  ['Testa', 'Hi, Testa'],
  ['test123', 'Hi, test123'],
  [null, 'Hi there'],
])('the greeting of %s', (name, greeting) => {
  expect(homeGreeting(name)).toBe(greeting);
});

test.each([
  [['Aircon Cleaning', 'Plumbing'], 300, 'Type what you need'],
  [['Plumbing', 'Aircon Cleaning', 'TV Repair'], 300, 'Try plumbing or TV repair'],
  [['Plumbing', 'Electrical'], 120, 'Type what you need'],
])('the search box after %j in a width of %i', (names, width, prompt) => {
  expect(homeSearchPrompt(names, width, 15)).toBe(prompt);
});

test('the story names what the tiles leave out', () => {
  expect(homeStoryBody([])).toBe('Look through the full list, then pick one.');
  expect(homeStoryBody(['TV Repair'])).toBe('We also have TV repair.');
  expect(homeStoryBody(['Roofing', ' ', 'Welding'])).toBe('We also have roofing and welding.');
  expect(homeStoryBody(['Roofing', 'Welding', 'Towing'])).toBe(
    'We also have roofing, welding and more.',
  );
});

test('words built from what may be missing', () => {
  expect(homeAddressSpoken('Home', null)).toBe('Your address: Home. Tap to change it.');
  expect(homeNotOpenLine('  ')).toMatch(/^Dalvenora isn't in your area yet\./);
  expect(homeActiveSeeAllLabel('In progress')).toBe('See all in progress');
  expect(['SUKI', 'super_suki', 'gold_member', ' '].map(sukiTierLabel)).toEqual([
    'Suki',
    'Super Suki',
    'Gold Member',
    '',
  ]);
});

test.each([
  [320, 1, 3],
  [320, 1.1, 2],
  [360, 1.3, 2],
  [360, 0.8, 3],
  [390, NaN, 3],
  [430, 2, 3],
])('%i wide at text size %d: %i tiles in a row', (width, fontScale, columns) => {
  expect(phoneTileColumns(width, fontScale)).toBe(columns);
});

test('the panel of a wide window', () => {
  expect([40, 1000, 1600].map(homePanelWidth)).toEqual([0, 936, 1280]);
});
