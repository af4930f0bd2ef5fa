import * as Application from 'expo-application';

/** The installed app's version as people read it, or null when the platform cannot tell it. */
export function nativeVersionText(): string | null {
  return Application.nativeApplicationVersion;
}

/** The number that Android compares when it updates a package. */
export function nativeVersionCode(): number | null {
  const code = Number(Application.nativeBuildVersion);
  return Number.isSafeInteger(code) && code > 0 ? code : null;
}

export function applicationId(): string | null {
  return Application.applicationId;
}
