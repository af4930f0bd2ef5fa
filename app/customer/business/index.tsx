export { BusinessAccountsScreen as default } from '@/areas/plans/business/BusinessAccountsScreen';
