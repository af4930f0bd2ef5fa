import { fetch as streamingFetch } from 'expo/fetch';

import { getFileInfo } from './files';
import type { FormFile, HttpRequestInit, HttpResponse } from './http.types';

export type { HttpRequestInit, HttpResponse } from './http.types';

/** One exchange over the network. A failure of the network itself reads "Network request failed". */
export async function httpFetch(url: string, init: HttpRequestInit = {}): Promise<HttpResponse> {
  // Only XMLHttpRequest reads the files of a form from their links, piece by piece.
  if (init.body instanceof FormData) return sendForm(url, init, init.body);
  try {
    return await streamingFetch(url, {
      method: init.method,
      // The phone keeps answers on its disk, and knows the wish to keep none only as a header.
      headers:
        init.cache === 'no-store' ? { 'Cache-Control': 'no-store', ...init.headers } : init.headers,
      body: init.body as BodyInit | undefined,
      signal: init.signal,
      credentials: init.credentials,
      redirect: init.redirect,
    });
  } catch (error) {
    if (error instanceof Error && error.message.startsWith('fetch failed'))
      throw networkFailure(error);
    throw error;
  }
}

/** Puts a file of the phone into a form. Its bytes are read when that is sent: one that had gone would pass for a lost connection. */
export async function appendFile(form: FormData, field: string, file: FormFile): Promise<void> {
  const info = await getFileInfo(file.uri).catch(() => null);
  if (info?.exists === false) throw new Error('This file could not be read. Choose another one.');
  form.append(field, { uri: file.uri, name: file.name, type: file.type } as unknown as Blob);
}

function networkFailure(cause?: unknown): TypeError {
  return Object.assign(new TypeError('Network request failed'), { cause });
}

function sendForm(url: string, init: HttpRequestInit, form: FormData): Promise<HttpResponse> {
  const { signal } = init;
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const abort = () => request.abort();
    const fail = (error: Error) => {
      signal?.removeEventListener('abort', abort);
      reject(error);
    };
    const aborted = () =>
      Object.assign(new Error('The request was aborted.'), { name: 'AbortError' });

    if (signal?.aborted) {
      fail(aborted());
      return;
    }
    request.onerror = () => fail(networkFailure());
    request.ontimeout = () => fail(networkFailure());
    request.onabort = () => fail(aborted());
    request.onload = () => {
      const { status, responseText } = request;
      const finalUrl = request.responseURL || url;
      // This facility follows redirects by itself; a call that refuses them takes no answer from elsewhere.
      if (init.redirect === 'error' && new URL(finalUrl).href !== new URL(url).href) {
        fail(networkFailure());
        return;
      }
      signal?.removeEventListener('abort', abort);
      resolve({
        status,
        ok: status >= 200 && status < 300,
        url: finalUrl,
        headers: { get: (name) => request.getResponseHeader(name) },
        text: async () => responseText,
      });
    };

    request.open(init.method ?? 'POST', url, true);
    request.withCredentials = init.credentials !== 'omit';
    for (const [name, value] of Object.entries(init.headers ?? {}))
      request.setRequestHeader(name, value);
    signal?.addEventListener('abort', abort);
    request.send(form);
  });
}
