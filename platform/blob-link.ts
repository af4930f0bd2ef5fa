/**
 * Links to what a browser holds in memory. They carry the file's name behind a "#", which the browser passes over when
 * it reads the link, so that a type can be told from a link as it can on a phone.
 */
export function linkBlob(blob: Blob, name: string): string {
  return `${URL.createObjectURL(blob)}#${encodeURIComponent(name)}`;
}

export function forgetBlob(link: string): void {
  if (link.startsWith('blob:')) URL.revokeObjectURL(link.split('#')[0] ?? link);
}
