import { NewJobModal } from '@/components/NewJobModal';
import { RoleRouteGuard } from '@/components/RoleRouteGuard';
import { RoleTabs } from '@/components/RoleTabs';
import { SignedInShellProvider } from '@/components/SignedInShellProvider';
import { useRequestFirstBooking } from '@/hooks/useRequestFirstBooking';
import { useProviderTabs } from '@/hooks/useShellTabs';

export default function ProviderTabLayout() {
  const tabs = useProviderTabs({ live: true });
  // Offers of single jobs exist only where customers book a provider without asking for quotes first.
  const offersJobs = !useRequestFirstBooking();
  return (
    <RoleRouteGuard allowedRoles={['provider']}>
      <SignedInShellProvider role="provider">
        <RoleTabs tabs={tabs} profile="provider-profile">
          {offersJobs ? <NewJobModal /> : null}
        </RoleTabs>
      </SignedInShellProvider>
    </RoleRouteGuard>
  );
}
