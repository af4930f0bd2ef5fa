export { default } from '@/components/PaymentFailedScreen';
