interface AddressParts {
  address?: string | null;
  barangay?: string | null;
  city?: string | null;
  province?: string | null;
}

const plain = (text: string) => text.trim().toLowerCase().replace(/\s+/g, ' ');

/** One line for an address. A typed address that already names the city doesn't show it twice. */
export function formatAddressSummary({ address, barangay, city, province }: AddressParts): string {
  const namesCity =
    Boolean(city) && (address ?? '').split(',').some((piece) => plain(piece) === plain(city ?? ''));
  return [address, barangay, namesCity ? null : city, province].filter(Boolean).join(', ');
}
