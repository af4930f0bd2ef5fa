/** The house of the brand mark, on a grid of 24: drawn solid, so that it still reads on a tile of 24 points. */
export const BRAND_HOUSE_PATH =
  'M10.7 2.66a2 2 0 0 1 2.6 0L16 4.95V4a1 1 0 0 1 1-1h1.5a1 1 0 0 1 1 1v3.9l2.6 2.2a1.1 1.1 0 0 1-.71 1.94H20V19.5a2 2 0 0 1-2 2h-3.25V16.5a2.75 2.75 0 0 0-5.5 0v5H6a2 2 0 0 1-2-2V12.04H2.61a1.1 1.1 0 0 1-.71-1.94Z';
