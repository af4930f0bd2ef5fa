import { RoleRouteGuard } from '@/components/RoleRouteGuard';
import { RoleTabs } from '@/components/RoleTabs';
import { SignedInShellProvider } from '@/components/SignedInShellProvider';
import { useCustomerTabs } from '@/hooks/useShellTabs';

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
