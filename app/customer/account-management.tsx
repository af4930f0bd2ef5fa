export { CustomerAccountManagementScreen as default } from '@/areas/account/account-management/CustomerAccountManagementScreen';
