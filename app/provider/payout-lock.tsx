export { PayoutLockScreen as default } from '@/areas/earnings/accounts/PayoutLockScreen';
