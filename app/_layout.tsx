import { installSinglePush } from '@/areas/shell/root-layout/install-single-push';
import { installWayToTabs } from '@/areas/shell/root-layout/install-way-to-tabs';
import { RootLayout } from '@/areas/shell/root-layout/RootLayout';
import { withCrashReports } from '@/platform/crash-reports';
import { installWebAlert } from '@/stores/web-alert.store';

installWebAlert();
// Both put a `push` of their own in place of the one that they find. The second wraps what the first has made: a tab
// comes back to the front without counting as a screen that is opened twice.
installSinglePush();
installWayToTabs();

export default withCrashReports(RootLayout);
