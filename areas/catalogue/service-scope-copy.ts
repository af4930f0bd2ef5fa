const QUOTED_SCOPE =
  'Describe the work and add photos. Service Providers will confirm the scope and price in a Dalvenora quote before you choose.';
const UNPUBLISHED_SCOPE =
  'Scope details have not been published yet. Confirm what is included with the Service Provider in Dalvenora before work starts.';

/** What a service covers, or what a customer can do while the catalogue doesn't say. */
export function getServiceScopeCopy(
  description: string | null | undefined,
  pricingType: string | null | undefined,
): { text: string; isPublished: boolean } {
  const published = description?.trim();
  if (published) return { text: published, isPublished: true };
  const isQuoted = pricingType === 'quote' || pricingType === 'per_unit';
  return { text: isQuoted ? QUOTED_SCOPE : UNPUBLISHED_SCOPE, isPublished: false };
}
