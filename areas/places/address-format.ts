import type { KnownPlace } from '@/services/places/job-place';

const plain = (text: string) => text.trim().toLowerCase().replace(/\s+/g, ' ');

/** One line for an address. What the typed address names already, as one from a suggestion does, doesn't show twice. */
export function formatAddressSummary({ address, barangay, city, province }: KnownPlace): string {
  const named = (address ?? '').split(',').map(plain);
  const rest = [barangay, city].filter((name) => name && !named.includes(plain(name)));
  return [address, ...rest, province].filter(Boolean).join(', ');
}
