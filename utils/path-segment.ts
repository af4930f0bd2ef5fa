/**
 * An id as one segment of a service path. Percent-encoding leaves dots alone, so "." and ".." would reach another
 * endpoint, and an empty id would turn "one" into "all": these are refused before anything is sent.
 */
export function pathSegment(id: string | number): string {
  const text = String(id ?? '');
  if (text === '' || text === '.' || text === '..') {
    throw new Error('This item has no valid id.');
  }
  return encodeURIComponent(text);
}
