export { PayoutAccountAddScreen as default } from '@/areas/earnings/accounts/PayoutAccountAddScreen';
