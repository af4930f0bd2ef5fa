import { useSyncExternalStore } from 'react';

import {
  getConfig,
  onConfigRead,
  readMissedConfig,
} from '@/services/config/platform-config.service';

const MIN_LENGTH = 4;
const MAX_LENGTH = 10;
const DEFAULT_LENGTH = 6;
const DEFAULT_COOLDOWN_SECONDS = 60;

/** How a phone code looks and how soon another may be asked for. The service may send these settings in any form. */
export function phoneCodeSettings(config = getConfig()): {
  length: number;
  cooldownSeconds: number;
} {
  const { otpLength, otpCooldownSeconds }: { otpLength: unknown; otpCooldownSeconds: unknown } =
    config;
  const lengthIsUsable =
    typeof otpLength === 'number' &&
    Number.isInteger(otpLength) &&
    otpLength >= MIN_LENGTH &&
    otpLength <= MAX_LENGTH;
  const cooldownIsUsable =
    typeof otpCooldownSeconds === 'number' &&
    Number.isFinite(otpCooldownSeconds) &&
    otpCooldownSeconds >= 0;
  return {
    length: lengthIsUsable ? otpLength : DEFAULT_LENGTH,
    cooldownSeconds: cooldownIsUsable ? otpCooldownSeconds : DEFAULT_COOLDOWN_SECONDS,
  };
}

/** The same for a screen: they may come while it is open. */
export const usePhoneCodeSettings = () =>
  phoneCodeSettings(useSyncExternalStore(onConfigRead, getConfig));

/**
 * For whatever has a code sent: a start of the app without an answer is made up for meanwhile, since a code of another length
 * couldn't be typed.
 */
export async function withCodeSettings<Answer>(sending: Promise<Answer>): Promise<Answer> {
  const [answer] = await Promise.all([sending, readMissedConfig()]);
  return answer;
}
