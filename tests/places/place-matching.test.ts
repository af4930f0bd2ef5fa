import {
  findNearestConfiguredArea,
  isConfiguredAreaNameOnly,
  isSameMunicipalityName,
  isSameProvinceName,
  matchConfiguredAreasForQuery,
  knownTownsNamed,
  resolveKnownMunicipality,
  resolveMunicipalityFromCoordinates,
  townAtPin,
} from '@/services/places/ph-place-matching';

const metroCebu = {
  name: 'Metro Cebu',
  city: 'Cebu City',
  province: 'Cebu',
  centerLat: 10.3157,
  centerLng: 123.8854,
  radiusKm: 15,
};
const danao = {
  name: 'North Cebu',
  city: 'Danao City',
  province: 'Cebu',
  centerLat: 10.5208,
  centerLng: 124.0273,
  radiusKm: 3,
};
const areas = [metroCebu, danao];

it.each([
  ['Pusok, Lapu-Lapu City', 'Lapu-Lapu'],
  ['12 Rizal St, DANAO', 'Danao City'],
  ['Brgy. San Isidro, Paranaque', 'Parañaque'],
  ['from Mandaue to Cebu City', 'Cebu City'], // the earlier one of the table, not of the text
  ['Cebu', undefined], // the province
  ['Talisayan', undefined],
  [' - ', undefined],
])('finds the town in "%s"', (text, city) => {
  expect(knownTownsNamed(text)[0]?.city).toBe(city);
});

it.each([
  ['Las Piñas City', 'las pinas', true],
  ['City of Naga', 'Naga City', true],
  ['Municipality of Liloan', 'Liloan', true],
  ['Naga', 'Danao', false],
  ['', ' ', false],
])('compares the towns "%s" and "%s"', (a, b, same) => {
  expect(isSameMunicipalityName(a, b)).toBe(same);
});

it('knows a town only together with its province', () => {
  expect(isSameProvinceName('Province of Cebu', 'cebu province')).toBe(true);
  expect(resolveKnownMunicipality('City of Naga', 'Province of Cebu')).toMatchObject({
    city: 'Naga City',
  });
  expect(resolveKnownMunicipality('Naga City', 'Camarines Sur')).toBeNull();
  expect(resolveKnownMunicipality('Naga City', ' ')).toBeNull();
});

// Each at its own town hall: these five are easily taken for a neighbour, or for another province.
it.each([
  ['San Juan', 14.6043, 121.0296],
  ['Mandaluyong', 14.5773, 121.0336],
  ['Malolos', 14.8433, 120.8113],
  ['Angeles', 15.1651, 120.6083],
  ['Bacoor', 14.4624, 120.9645],
])('puts a pin in %s there', (city, latitude, longitude) => {
  expect(resolveMunicipalityFromCoordinates(latitude, longitude)?.city).toBe(city);
});

it('gives a pin the nearest town within reach', () => {
  const kilometre = 360 / (Math.PI * 12742);
  const baguio = (km: number, limit?: number) =>
    resolveMunicipalityFromCoordinates(16.4023 + km * kilometre, 120.596, limit)?.city;
  expect(baguio(11.999)).toBe('Baguio');
  expect(baguio(12.01)).toBeUndefined();
  expect(baguio(24, 25)).toBe('Baguio');
  expect(resolveMunicipalityFromCoordinates(11.981, 121.919)).toMatchObject({ lat: 11.9805 });
});

it('finds the nearest area that reaches a pin', () => {
  // Nearer to Danao, whose circle ends before it.
  expect(findNearestConfiguredArea(10.43, 123.97, [danao, metroCebu])).toBeNull();
  const wide = { ...metroCebu, radiusKm: 30 };
  expect(findNearestConfiguredArea(10.45, 123.99, [danao, wide])).toBe(wide);
  const endless = { ...metroCebu, radiusKm: undefined };
  expect(findNearestConfiguredArea(7, 125, [danao, endless])).toBe(endless);
});

it.each([
  ['Lahug, Cebu City', [metroCebu]],
  ['near the pier in Danao', [danao]],
  ['somewhere in Cebu', [metroCebu, danao]], // no town: the province
  ['Danao and Metro Cebu', [metroCebu, danao]],
  ['Davao', []],
  ['', []],
])('points "%s" to its areas', (text, expected) => {
  expect(matchConfiguredAreasForQuery(text, areas)).toEqual(expected);
});

it('never matches an area by an empty name', () => {
  const unnamed = { ...metroCebu, name: '', city: '', province: '' };
  expect(matchConfiguredAreasForQuery('Davao', [unnamed])).toEqual([]);
  expect(isConfiguredAreaNameOnly('city', [unnamed])).toBe(false);
});

it.each([
  ['Cebu City, Cebu', true],
  ['cebu province', true],
  ['Province of Cebu, Danao', true],
  ['Metro Cebu City', true],
  ['Lahug, Cebu City', false],
  ['12 Gorordo Avenue', false],
  ['', false],
])('tells whether "%s" is an area’s name only', (text, expected) => {
  expect(isConfiguredAreaNameOnly(text, areas)).toBe(expected);
});

const cebuCityHall = { latitude: 10.2929, longitude: 123.9018 };
const mandaueMarket = { latitude: 10.33, longitude: 123.93 };

it.each([
  ['145 V. Rama Avenue, Calamba', cebuCityHall, 'Cebu City'], // a barangay, not the town in Laguna
  ['Manila Street', mandaueMarket, 'Mandaue'],
  ['Mandaue Street, Cebu City', cebuCityHall, 'Cebu City'],
  ['Pusok, Lapu-Lapu', mandaueMarket, 'Lapu-Lapu'], // named, and just over the bridge
  ['Lahug, Cebu City', { latitude: 10.42, longitude: 123.82 }, 'Cebu City'], // far out, in its area
  ['', mandaueMarket, 'Mandaue'],
])('takes "%s" for a place near its pin', (text, pin, city) => {
  expect(townAtPin(pin, text, metroCebu)).toMatchObject({ city, province: 'Cebu' });
});

it('names the town of a pin outside every area, as far as it is known', () => {
  expect(townAtPin({ latitude: 16.41, longitude: 120.6 }, '', null).city).toBe('Baguio');
  expect(townAtPin({ latitude: 11, longitude: 122 }, 'Calamba', null).city).toBe('');
});
