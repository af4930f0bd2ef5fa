let version: string | null = '0.1.0';
let code: number | null = 1;

export function nativeVersionText(): string | null {
  return version;
}

export function nativeVersionCode(): number | null {
  return code;
}

export function applicationId(): string | null {
  return 'ph.dalvenora.app';
}

export function setInstalledVersion(text: string | null, number: number | null): void {
  version = text;
  code = number;
}
