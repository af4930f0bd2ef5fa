import { installSinglePush } from '@/areas/shell/root-layout/install-single-push';
import { installWayToTabs } from '@/areas/shell/root-layout/install-way-to-tabs';
import { RootLayout } from '@/areas/shell/root-layout/RootLayout';
import { withCrashReports } from '@/platform/crash-reports';
import { installWebAlert } from '@/stores/web-alert.store';

installWebAlert();
installSinglePush();
installWayToTabs();

export default withCrashReports(RootLayout);
