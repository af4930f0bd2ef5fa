export function buildPhone(options: {
  out: string;
  settings?: Record<string, string>;
  cwd?: string;
}): Promise<string>;
export function phoneBundleIn(out: string): string;
