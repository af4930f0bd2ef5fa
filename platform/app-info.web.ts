import Constants from 'expo-constants';

export function nativeVersionText(): string | null {
  return Constants.expoConfig?.version ?? null;
}

export function nativeVersionCode(): number | null {
  return null;
}

export function applicationId(): string | null {
  return null;
}
