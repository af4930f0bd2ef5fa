export interface KnownTown {
  city: string;
  province: string;
  lat: number;
  lng: number;
}

// Where several towns fit, the earlier row wins. Boracay is long: it has three centres.
const TOWNS: Record<string, [city: string, lat: number, lng: number][]> = {
  Cebu: [
    ['Cebu City', 10.3157, 123.8854],
    ['Mandaue', 10.3236, 123.9223],
    ['Lapu-Lapu', 10.3103, 123.9494],
    ['Talisay', 10.2447, 123.8494],
    ['Minglanilla', 10.2449, 123.7963],
    ['Consolacion', 10.3765, 123.9574],
    ['Liloan', 10.4004, 123.999],
    ['Compostela', 10.4567, 124.0117],
    ['Danao City', 10.5208, 124.0273],
    ['Cordova', 10.2519, 123.9495],
    ['San Fernando', 10.1636, 123.7058],
    ['Carcar City', 10.1066, 123.6401],
    ['Toledo City', 10.3773, 123.6386],
    ['Balamban', 10.491, 123.7155],
    ['Asturias', 10.5669, 123.716],
    ['Pinamungajan', 10.2709, 123.5835],
    ['Naga City', 10.2085, 123.758],
    ['Aloguinsan', 10.2233, 123.5493],
  ],
  'Negros Occidental': [['San Carlos City', 10.4833, 123.4167]],
  'Metro Manila': [
    ['Manila', 14.5995, 120.9842],
    ['Quezon City', 14.6507, 121.0495],
    ['Makati', 14.5547, 121.0244],
    ['Pasig', 14.5764, 121.0851],
    ['Taguig', 14.5176, 121.0509],
    ['Parañaque', 14.4793, 121.0198],
    ['Caloocan', 14.657, 120.979],
    ['San Juan', 14.6, 121.0333],
    ['Pasay', 14.5378, 121.0014],
    ['Mandaluyong', 14.5832, 121.0409],
    ['Marikina', 14.6588, 121.1107],
    ['Las Piñas', 14.4445, 120.994],
    ['Muntinlupa', 14.4163, 121.0437],
  ],
  'Davao del Sur': [['Davao City', 7.0732, 125.6126]],
  'Misamis Oriental': [['Cagayan de Oro', 8.4542, 124.6319]],
  Iloilo: [['Iloilo City', 10.6918, 122.5623]],
  Benguet: [['Baguio', 16.4023, 120.596]],
  Bulacan: [['Malolos', 14.8443, 120.8104]],
  Laguna: [['Calamba', 14.2139, 121.1652]],
  Pampanga: [['Angeles', 15.15, 120.5833]],
  Cavite: [['Bacoor', 14.459, 120.9385]],
  Aklan: [
    ['Boracay', 11.9674, 121.9248],
    ['Boracay', 11.9543, 121.927],
    ['Boracay', 11.9805, 121.918],
    ['Malay', 11.9116, 121.9248],
    ['Caticlan', 11.9305, 121.9544],
    ['Kalibo', 11.7086, 122.3618],
  ],
};

/** The towns that the app knows by itself, with their centres. */
export const PH_REGIONS: readonly KnownTown[] = Object.entries(TOWNS).flatMap(([province, towns]) =>
  towns.map(([city, lat, lng]) => ({ city, province, lat, lng })),
);
