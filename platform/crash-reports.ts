import type * as SentryClient from '@sentry/react-native';
import type { ComponentType } from 'react';

export type ReportExtra = Record<string, string | number | boolean | null | undefined>;

let sentry: typeof SentryClient | null = null;

/** Starts crash reporting; a build without a key reports nothing. */
export function startCrashReports(dsn: string): void {
  if (!dsn || sentry) return;
  // Loaded here and not at the top: the client is large, and a build without a key never needs it.
  // eslint-disable-next-line @typescript-eslint/no-require-imports
  const client = require('@sentry/react-native') as typeof SentryClient;
  client.init({
    dsn,
    environment: 'production',
    tracesSampleRate: 0.2,
    enableAutoSessionTracking: true,
  });
  sentry = client;
}

/** Sends a failure that nobody expected. `tag` says in a word or two where it happened. */
export function reportError(error: unknown, tag?: string, extra?: ReportExtra): void {
  sentry?.captureException(error, {
    ...(tag ? { tags: { area: tag } } : {}),
    ...(extra ? { extra } : {}),
  });
}

/** Sends word of something that went wrong without breaking the app. */
export function reportWarning(message: string, tag: string, extra?: ReportExtra): void {
  sentry?.captureMessage(message, { level: 'warning', tags: { area: tag }, extra });
}

/** Leaves a trace of something odd, which is sent along with the next report. */
export function addBreadcrumb(category: string, message: string, data?: ReportExtra): void {
  sentry?.addBreadcrumb({ category, level: 'warning', message, data });
}

/** Puts the reporter around the app's root once it is started; otherwise the root stays as it is. */
export function withCrashReports<Props extends Record<string, unknown>>(
  Root: ComponentType<Props>,
): ComponentType<Props> {
  // It would note the text under each finger: chat messages, addresses, the digits of a code.
  return sentry
    ? sentry.wrap(Root, { touchEventBoundaryProps: { maxComponentTreeSize: 0 } })
    : Root;
}
