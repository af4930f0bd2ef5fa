import type { ComponentType } from 'react';

import type { ReportExtra } from '../../platform/crash-reports';

export type { ReportExtra };

type Report = { error: unknown; tag?: string; extra?: ReportExtra };

const reports: Report[] = [];
const warnings: { message: string; tag: string; extra?: ReportExtra }[] = [];
const crumbs: { category: string; message: string; data?: ReportExtra }[] = [];

afterEach(() => {
  reports.length = 0;
  warnings.length = 0;
  crumbs.length = 0;
});

export function startCrashReports(_dsn: string): void {}

export function reportError(error: unknown, tag?: string, extra?: ReportExtra): void {
  reports.push({ error, tag, extra });
}

export function reportWarning(message: string, tag: string, extra?: ReportExtra): void {
  warnings.push({ message, tag, extra });
}

export function addBreadcrumb(category: string, message: string, data?: ReportExtra): void {
  crumbs.push({ category, message, data });
}

export function withCrashReports<Props extends Record<string, unknown>>(
  Root: ComponentType<Props>,
): ComponentType<Props> {
  return Root;
}

/** What this test has had reported, oldest first. */
export const sentReports: readonly Report[] = reports;
export const sentWarnings: readonly (typeof warnings)[number][] = warnings;
export const breadcrumbs: readonly (typeof crumbs)[number][] = crumbs;
