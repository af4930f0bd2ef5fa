import { RootLayout } from '@/components/RootLayout';
import { buildSettings } from '@/constants/build-settings';
import { startCrashReports, withCrashReports } from '@/platform/crash-reports';
import { installWebAlert } from '@/stores/web-alert.store';
import { installSinglePush } from '@/utils/install-single-push';

installWebAlert();
installSinglePush();
startCrashReports(buildSettings.sentryDsn);

export default withCrashReports(RootLayout);
