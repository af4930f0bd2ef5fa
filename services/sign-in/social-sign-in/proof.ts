import { randomBytes, sha256 } from '@/platform/random';

const VERIFIER_BYTES = 32;

/** Base64 with the alphabet for addresses, without padding. */
function base64Url(bytes: Uint8Array): string {
  return btoa(String.fromCharCode(...bytes))
    .replace(/\+/g, '-')
    .replace(/\//g, '_')
    .replace(/=+$/, '');
}

export async function challengeFor(verifier: string): Promise<string> {
  return base64Url(await sha256(Uint8Array.from(verifier, (char) => char.charCodeAt(0) & 0x7f)));
}

/** The secret of one flow and its digest: the service gets the digest first and the secret with the result. */
export async function makeVerifier(): Promise<{ verifier: string; challenge: string }> {
  const verifier = base64Url(randomBytes(VERIFIER_BYTES));
  return { verifier, challenge: await challengeFor(verifier) };
}
