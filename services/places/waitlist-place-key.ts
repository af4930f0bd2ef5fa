import { plainWords } from '@/utils/plain-words';

/** Two spellings of one place give the same key: "Naga City", "City of Naga" and "Nágá (Camarines Sur)" are "naga". */
export const waitlistPlaceKey = (name?: string | null): string =>
  plainWords((name ?? '').replace(/\([^)]*\)/g, ' '))
    .replace(/\bcity of\b/g, ' ')
    .replace(/\bmunicipality of\b/g, ' ')
    .replace(/\bcity\b/g, ' ')
    .replace(/ +/g, ' ')
    .trim();
