import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';

import type { Role } from './accounts';

// Made anew at every start: a token of an earlier run is worth nothing.
const KEY = randomBytes(32);

interface TokenClaims {
  sub: string;
  sid: string;
  role: Role;
  type: 'access' | 'refresh';
  iat: number;
  exp: number;
}

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
const sign = (text: string) => createHmac('sha256', KEY).update(text).digest();

export function makeToken(claims: Omit<TokenClaims, 'iat' | 'exp'>, seconds: number): string {
  const iat = Math.floor(Date.now() / 1000);
  const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode({
    ...claims,
    iat,
    exp: iat + seconds,
    jti: randomBytes(6).toString('hex'),
  })}`;
  return `${text}.${sign(text).toString('base64url')}`;
}

/** The claims of a token that this service made, expired or not. */
export function readToken(token: string): TokenClaims | null {
  const [header, payload, signature, ...rest] = token.split('.');
  if (!header || !payload || !signature || rest.length > 0) return null;
  const expected = sign(`${header}.${payload}`);
  const given = Buffer.from(signature, 'base64url');
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return null;
  return JSON.parse(Buffer.from(payload, 'base64url').toString()) as TokenClaims;
}
