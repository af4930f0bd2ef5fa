/** What an area is at the moment: open to customers, looking for Service Providers, or announced. */
export type AreaStatus = 'open' | 'recruiting' | 'coming_soon';

// name | city | province | latitude | longitude | radius in km | status
const AREAS = `
Metro Cebu | Cebu City | Cebu | 10.3157 | 123.8854 | 15 | open
Iloilo | Iloilo City | Iloilo | 10.7202 | 122.5621 | 12 | recruiting
Davao | Davao City | Davao del Sur | 7.0707 | 125.6087 | 15 | coming_soon`;

// town | province | latitude | longitude; a town without a centre needs an exact pin.
const TOWNS = `
Cebu City | Cebu | 10.3157 | 123.8854
Mandaue City | Cebu | 10.3236 | 123.9223
Lapu-Lapu City | Cebu | 10.3103 | 123.9494
Talisay City | Cebu | 10.2447 | 123.8494
Consolacion | Cebu | 10.3764 | 123.9573
Minglanilla | Cebu | 10.2454 | 123.7964
Naga City | Cebu | 10.2080 | 123.7580
Danao City | Cebu | 10.5208 | 124.0272
Carcar City | Cebu | 10.1064 | 123.6402
Balamban | Cebu
Tagbilaran City | Bohol | 9.6496 | 123.8550
Panglao | Bohol | 9.5800 | 123.7450
Iloilo City | Iloilo | 10.7202 | 122.5621
Pavia | Iloilo | 10.7746 | 122.5444
Davao City | Davao del Sur | 7.0707 | 125.6087
Digos City | Davao del Sur | 6.7497 | 125.3572
Dumaguete City | Negros Oriental | 9.3068 | 123.3054
Makati City | Metro Manila | 14.5547 | 121.0244
Quezon City | Metro Manila | 14.6760 | 121.0437
Taguig City | Metro Manila | 14.5176 | 121.0509`;

// line | barangay | city: what the address search finds, all in Cebu.
const STREETS = `
12 Gorordo Avenue | Kamputhaw | Cebu City
88 Gorordo Avenue | Lahug | Cebu City
Salinas Drive | Lahug | Cebu City
Cebu IT Park, Jose Maria del Mar Street | Apas | Cebu City
45 Escario Street | Kamputhaw | Cebu City
Osmeña Boulevard | Santa Cruz | Cebu City
Fuente Osmeña Circle | Capitol Site | Cebu City
V. Rama Avenue | Guadalupe | Cebu City
Colon Street | Kalubihan | Cebu City
Archbishop Reyes Avenue | Luz | Cebu City
A. S. Fortuna Street | Banilad | Mandaue City
M. C. Briones Street | Guizo | Mandaue City
Pueblo Verde | Basak | Lapu-Lapu City
Tabunok Public Market | Tabunok | Talisay City`;

const rows = (table: string) =>
  table
    .trim()
    .split('\n')
    .map((line) => line.split(' | '));

export const AREA_SEEDS = rows(AREAS).map(
  ([name = '', city = '', province = '', lat, lng, radius, status]) => ({
    name,
    city,
    province,
    latitude: Number(lat),
    longitude: Number(lng),
    radiusKm: Number(radius),
    status: status as AreaStatus,
  }),
);

export const TOWN_SEEDS = rows(TOWNS).map(([name = '', province = '', lat, lng]) => ({
  name,
  province,
  centre: lat && lng ? { latitude: Number(lat), longitude: Number(lng) } : null,
}));

export const STREET_SEEDS = rows(STREETS).map(([line = '', barangay = '', city = '']) => ({
  line,
  barangay,
  city,
}));

/** Categories that can't be had in the open area: closed for now, or not there yet. */
export const CLOSED_CATEGORIES = ['towing'];
export const COMING_SOON_CATEGORIES = ['pool-cleaning'];
