import type { FormFile, HttpRequestInit, HttpResponse } from './http.types';

export type { HttpRequestInit, HttpResponse } from './http.types';

export function httpFetch(url: string, init: HttpRequestInit = {}): Promise<HttpResponse> {
  return fetch(url, init as RequestInit);
}

export async function appendFile(form: FormData, field: string, file: FormFile): Promise<void> {
  const content = file.blob ?? (await (await fetch(file.uri)).blob());
  form.append(field, new File([content], file.name, { type: file.type }));
}
