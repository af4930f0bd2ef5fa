import { RoleRouteGuard } from '@/areas/frames/RoleRouteGuard';
import { SignedInShellProvider } from '@/areas/shell/SignedInShellProvider';
import { RoleTabs } from '@/areas/shell/tabs/RoleTabs';
import { useCustomerTabs } from '@/areas/shell/tabs/tabs';

export default function TabLayout() {
  const tabs = useCustomerTabs();
  return (
    <RoleRouteGuard allowedRoles={['customer']}>
      <SignedInShellProvider role="customer">
        <RoleTabs tabs={tabs} profile="profile" />
      </SignedInShellProvider>
    </RoleRouteGuard>
  );
}
