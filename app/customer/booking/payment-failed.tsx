export { default } from '@/components/booking-result/PaymentFailedScreen';
