import { useRequestFirstBooking } from '@/areas/catalogue/useRequestFirstBooking';
import { RoleRouteGuard } from '@/areas/frames/RoleRouteGuard';
import { NewJobModal } from '@/areas/leads/NewJobModal';
import { SignedInShellProvider } from '@/areas/shell/SignedInShellProvider';
import { RoleTabs } from '@/areas/shell/tabs/RoleTabs';
import { useProviderTabs } from '@/areas/shell/tabs/tabs';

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
