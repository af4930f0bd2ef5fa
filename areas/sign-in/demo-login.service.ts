import { buildSettings } from '@/constants/build-settings';
import { useAuthStore } from '@/services/session/auth.store';

export type DemoRole = 'customer' | 'provider';

type DemoConfig = { enabled: boolean; accounts: Record<DemoRole, string>; otp: string };

type DemoSettings = { mode?: string; customerPhone?: string; providerPhone?: string; otp?: string };

const MOBILE_NUMBER = /^\+639\d{9}$/;
const CODE = /^\d{6}$/;

/** A build that asks for demo accounts without naming them properly must not start. */
export function resolveDemoConfig({
  mode,
  customerPhone,
  providerPhone,
  otp,
}: DemoSettings): DemoConfig {
  if (mode !== '1') return { enabled: false, accounts: { customer: '', provider: '' }, otp: '' };
  const customer = customerPhone?.trim() ?? '';
  const provider = providerPhone?.trim() ?? '';
  const code = otp?.trim() ?? '';
  if (!MOBILE_NUMBER.test(customer) || !MOBILE_NUMBER.test(provider) || !CODE.test(code)) {
    throw new Error(
      'Demo mode requires valid values of EXPO_PUBLIC_DEMO_CUSTOMER_PHONE, EXPO_PUBLIC_DEMO_PROVIDER_PHONE and ' +
        'EXPO_PUBLIC_DEMO_CODE.',
    );
  }
  return { enabled: true, accounts: { customer, provider }, otp: code };
}

const buildConfig = resolveDemoConfig({
  mode: buildSettings.demoMode,
  customerPhone: buildSettings.demoCustomerPhone,
  providerPhone: buildSettings.demoProviderPhone,
  otp: buildSettings.demoCode,
});

export const DEMO_MODE = buildConfig.enabled;

export function isDemoRole(value: unknown): value is DemoRole {
  return value === 'customer' || value === 'provider';
}

/** Signs in to a prepared account the ordinary way: the service accepts one known code for it. */
export async function demoLogin(role: DemoRole, config: DemoConfig = buildConfig): Promise<void> {
  if (!config.enabled) throw new Error('Demo access is not configured for this build.');
  const { requestOtp, verifyOtp } = useAuthStore.getState();
  await requestOtp(config.accounts[role]);
  await verifyOtp(config.accounts[role], config.otp);
}
