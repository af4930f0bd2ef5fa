interface AddressParts {
  address?: string | null;
  barangay?: string | null;
  city?: string | null;
  province?: string | null;
}

const plain = (text: string) => text.trim().toLowerCase().replace(/\s+/g, ' ');

/** One line for an address. What the typed or suggested address names already doesn't show twice. */
export function formatAddressSummary({ address, barangay, city, province }: AddressParts): string {
  const named = (address ?? '').split(',').map(plain);
  const rest = [barangay, city, province].filter((part) => part && !named.includes(plain(part)));
  return [address, ...rest].filter(Boolean).join(', ');
}
