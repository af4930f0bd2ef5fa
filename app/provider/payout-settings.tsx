export { PayoutAccountScreen as default } from '@/areas/earnings/accounts/PayoutAccountScreen';
