export interface FormPart {
  name: string;
  fileName: string | null;
  type: string;
  bytes: Buffer;
}

/** The parts of a multipart form. */
export function readForm(body: unknown, contentType: string | undefined): FormPart[] {
  const boundary = /boundary="?([^";]+)"?/.exec(contentType ?? '')?.[1];
  if (!Buffer.isBuffer(body) || !boundary) return [];
  const mark = Buffer.from(`--${boundary}`);
  const parts: FormPart[] = [];
  let start = body.indexOf(mark);
  while (start !== -1) {
    const end = body.indexOf(mark, start + mark.length);
    if (end === -1) break;
    const part = body.subarray(start + mark.length + 2, end - 2);
    const split = part.indexOf('\r\n\r\n');
    const head = part.subarray(0, split).toString('utf8');
    parts.push({
      name: /name="([^"]*)"/.exec(head)?.[1] ?? '',
      fileName: /filename="([^"]*)"/.exec(head)?.[1] ?? null,
      type: /content-type: *([^\r\n]+)/i.exec(head)?.[1] ?? 'text/plain',
      bytes: Buffer.from(part.subarray(split + 4)),
    });
    start = end;
  }
  return parts;
}
