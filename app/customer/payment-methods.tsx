export { default } from '@/areas/payments/PaymentMethodsScreen';
