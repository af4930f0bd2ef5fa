export { CustomerDisputesScreen as default } from '@/areas/support/disputes/DisputeInbox';
