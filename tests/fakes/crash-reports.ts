import type { ComponentType } from 'react';

import type { ReportExtra } from '../../platform/crash-reports';

export type { ReportExtra };

type Report = { error: unknown; tag?: string; extra?: ReportExtra };

const reports: Report[] = [];
const crumbs: { message: string; data?: ReportExtra }[] = [];

afterEach(() => {
  reports.length = 0;
  crumbs.length = 0;
});

export function startCrashReports(_dsn: string): void {}

export function reportError(error: unknown, tag?: string, extra?: ReportExtra): void {
  reports.push({ error, tag, extra });
}

export function addBreadcrumb(message: string, data?: ReportExtra): void {
  crumbs.push({ message, data });
}

export function withCrashReports<Props extends Record<string, unknown>>(
  Root: ComponentType<Props>,
): ComponentType<Props> {
  return Root;
}

/** What this test has had reported, oldest first. */
export const sentReports: readonly Report[] = reports;
export const breadcrumbs: readonly { message: string; data?: ReportExtra }[] = crumbs;
