/** Two spellings of one place give the same key: "Naga City", "City of Naga" and "Nágá (Camarines Sur)" are "naga". */
export const waitlistPlaceKey = (name?: string | null): string =>
  (name ?? '')
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replace(/\([^)]*\)/g, ' ')
    .replace(/[^a-z0-9]+/g, ' ')
    .replace(/\bcity of\b/g, ' ')
    .replace(/\bmunicipality of\b/g, ' ')
    .replace(/\bcity\b/g, ' ')
    .replace(/ +/g, ' ')
    .trim();
