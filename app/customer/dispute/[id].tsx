export { CustomerDisputeCaseScreen as default } from '@/areas/support/disputes/DisputeCaseScreen';
