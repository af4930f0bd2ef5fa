interface AddressParts {
  address?: string | null;
  barangay?: string | null;
  city?: string | null;
  province?: string | null;
}

const plain = (text: string) => text.trim().toLowerCase().replace(/\s+/g, ' ');

/** One line for an address. A city that the typed address names already doesn't show twice. */
export function formatAddressSummary({ address, barangay, city, province }: AddressParts): string {
  const isNamed = city && (address ?? '').split(',').map(plain).includes(plain(city));
  return [address, barangay, isNamed ? null : city, province].filter(Boolean).join(', ');
}
