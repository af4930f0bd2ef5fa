export { default } from '@/areas/payments/payment-return/PaymentReturnScreen';
