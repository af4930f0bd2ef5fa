import { installSinglePush } from '@/areas/shell/root-layout/install-single-push';
import { RootLayout } from '@/areas/shell/root-layout/RootLayout';
import { buildSettings } from '@/constants/build-settings';
import { startCrashReports, withCrashReports } from '@/platform/crash-reports';
import { installWebAlert } from '@/stores/web-alert.store';

installWebAlert();
installSinglePush();
startCrashReports(buildSettings.sentryDsn);

export default withCrashReports(RootLayout);
