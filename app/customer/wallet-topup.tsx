export { default } from '@/areas/payments/top-up/WalletTopUpScreen';
