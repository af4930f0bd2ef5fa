export { ProviderDisputeCaseScreen as default } from '@/areas/support/disputes/DisputeCaseScreen';
