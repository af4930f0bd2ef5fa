import type { ProviderSelf } from '@/services/provider/provider-self.types';
import { counted } from '@/utils/duration-format';

const MOST_YEARS = 60;

/** "5 years" */
export const yearsWords = (years: number | null | undefined): string =>
  years == null ? 'Not set' : counted(years, 'year');

/** "15 km"; nothing where the service leaves out how far. */
export function serviceAreaWords({
  latitude,
  serviceRadiusKm,
}: Pick<ProviderSelf, 'latitude' | 'serviceRadiusKm'>): string | undefined {
  if (latitude == null) return 'Not set';
  return serviceRadiusKm == null ? undefined : `${serviceRadiusKm} km`;
}

/** What keeps typed years from being saved. None need to be given. */
export function yearsProblem(text: string): string | undefined {
  if (text.trim() === '') return undefined;
  const years = Number(text);
  if (years < 0 || years > MOST_YEARS)
    return `Years of experience must be between 0 and ${MOST_YEARS}.`;
  return Number.isInteger(years) ? undefined : 'Years of experience must be a whole number.';
}
