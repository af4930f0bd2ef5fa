export { ProviderDisputesScreen as default } from '@/areas/support/disputes/DisputeInbox';
