import type { FormFile, HttpRequestInit, HttpResponse } from '@/platform/http.types';

export type { FormFile, HttpRequestInit, HttpResponse } from '@/platform/http.types';

type Exchange = (url: string, init: HttpRequestInit) => Promise<HttpResponse>;

const noNetwork: Exchange = async (url, init) => {
  throw new Error(`A test has no network: ${init.method ?? 'GET'} ${url}. Use fakeService().`);
};

let exchange = noNetwork;
const files = new WeakMap<FormData, Map<string, FormFile>>();

export function httpFetch(url: string, init: HttpRequestInit = {}): Promise<HttpResponse> {
  return exchange(url, init);
}

/** Files that have gone from the phone since they were picked. */
export const goneFiles = new Set<string>();

export async function appendFile(form: FormData, field: string, file: FormFile): Promise<void> {
  if (goneFiles.has(file.uri)) throw new Error('This file could not be read. Choose another one.');
  const known = files.get(form) ?? new Map<string, FormFile>();
  files.set(form, known.set(`${field}/${form.getAll(field).length}`, file));
  form.append(field, new Blob([file.uri], { type: file.type }), file.name);
}

/** Puts something else behind the app's HTTP calls; nothing puts back the refusal. */
export function answerHttpWith(next: Exchange | null): void {
  exchange = next ?? noNetwork;
}

/** Sends the app's calls over the machine's real network; what is meant for `origin` goes to the test's own server. */
export function sendHttpTo(server: string, origin: string): void {
  exchange = (url, init) => nodeHttp.fetch(url.replace(origin, server), init as RequestInit);
}

/** What a form holds: texts and files by field, and a list where a field comes more than once. */
export function readForm(form: FormData): Record<string, unknown> {
  const fields: Record<string, unknown> = {};
  const names = new Set<string>();
  form.forEach((_value, name) => names.add(name));
  for (const field of names) {
    const values = form
      .getAll(field)
      .map((value, index) =>
        typeof value === 'string' ? value : files.get(form)?.get(`${field}/${index}`),
      );
    fields[field] = values.length === 1 ? values[0] : values;
  }
  return fields;
}

declare global {
  // Set by tests/environment.js.
  var nodeHttp: { fetch: typeof fetch };
}
