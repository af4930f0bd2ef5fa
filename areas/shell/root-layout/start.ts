/** The first of the app to run, before the router is loaded. A crash at the start is the one that matters most. */
import { bootEarly } from '@/areas/shell/root-layout/boot';
import { buildSettings } from '@/constants/build-settings';
import { startCrashReports } from '@/platform/crash-reports';

startCrashReports(buildSettings.sentryDsn);
bootEarly();
