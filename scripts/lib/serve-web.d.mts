export function serveWeb(options: {
  dir: string;
  serviceUrl: string;
  port?: number;
  fontScale?: number;
}): Promise<{ url: string; close: () => Promise<void> }>;
