export const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i;

/** A raw route parameter as one trimmed text; a list or nothing gives the empty text. */
export function routeParamValue(value: unknown): string {
  return typeof value === 'string' ? value.trim() : '';
}

/** The same for a parameter that an address may repeat: the first one counts. */
export const firstRouteValue = (value: unknown): string =>
  routeParamValue(Array.isArray(value) ? value[0] : value);

/** A record id taken from a route: a lower-case UUID, or the empty text for anything else. */
export function canonicalRouteUuid(value: unknown): string {
  const text = routeParamValue(value);
  return UUID.test(text) ? text.toLowerCase() : '';
}
