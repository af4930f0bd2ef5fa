import type { ComponentType } from 'react';

import type { ReportExtra } from './crash-reports';

export type { ReportExtra };

// The browser build is for running and testing the app: whoever does that reads the console.
export function startCrashReports(_dsn: string): void {}

export function reportError(error: unknown, tag?: string, extra?: ReportExtra): void {
  // eslint-disable-next-line no-console
  console.warn(`Reported failure${tag ? ` (${tag})` : ''}:`, error, extra ?? '');
}

export function reportWarning(message: string, tag: string, extra?: ReportExtra): void {
  // eslint-disable-next-line no-console
  console.warn(`${message} (${tag})`, extra ?? '');
}

export function addBreadcrumb(_category: string, _message: string, _data?: ReportExtra): void {}

export function withCrashReports<Props extends Record<string, unknown>>(
  Root: ComponentType<Props>,
): ComponentType<Props> {
  return Root;
}
