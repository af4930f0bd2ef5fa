export { ProviderAccountManagementScreen as default } from '@/areas/account/account-management/ProviderAccountManagementScreen';
