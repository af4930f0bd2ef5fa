export type HttpRequestInit = {
  method?: string;
  headers?: Record<string, string>;
  body?: string | Uint8Array | FormData;
  signal?: AbortSignal;
  credentials?: 'omit' | 'include';
  redirect?: 'follow' | 'error';
  cache?: 'default' | 'no-store';
};

/** What the app reads of an answer: a subset of the web's Response. */
export type HttpResponse = {
  readonly status: number;
  readonly ok: boolean;
  readonly url: string;
  readonly headers: { get(name: string): string | null };
  /** Absent where the platform hands over the answer in one piece. */
  readonly body?: ReadableStream<Uint8Array> | null;
  text(): Promise<string>;
};

export type FormFile = {
  uri: string;
  name: string;
  type: string;
  /** The picked file itself, where a browser gave it. */
  blob?: Blob;
};
