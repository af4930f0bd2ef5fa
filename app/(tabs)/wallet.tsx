export { default } from '@/areas/payments/wallet/WalletScreen';
