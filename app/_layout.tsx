import { installSinglePush } from '@/areas/shell/root-layout/install-single-push';
import { installWayToTabs } from '@/areas/shell/root-layout/install-way-to-tabs';
import { RootLayout } from '@/areas/shell/root-layout/RootLayout';
import { buildSettings } from '@/constants/build-settings';
import { startCrashReports, withCrashReports } from '@/platform/crash-reports';
import { installWebAlert } from '@/stores/web-alert.store';

installWebAlert();
installSinglePush();
installWayToTabs();
startCrashReports(buildSettings.sentryDsn);

export default withCrashReports(RootLayout);
